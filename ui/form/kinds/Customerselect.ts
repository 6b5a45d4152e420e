import type { FieldKind } from '../kind'
import PersonField from '../PersonField.vue'

/** A member and details of the member's record. */
export default {
  component: PersonField,
  start: ({ defaulttext: CustomerName = '选取会员' }) => ({ CustomerselectInfo: { CustomerName } }),
  beside: ['CustomerselectInfo'],
  missing: '您还没有选择会员',
} satisfies FieldKind
