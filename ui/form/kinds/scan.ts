import { scan } from '../../../platform/scanner'
import type { FieldKind } from '../kind'

/** The text of a bar code or QR code. */
export default {
  placeholder: '请扫描',
  async tap(field, form) {
    const code = await scan({ asItIs: true })
    if (code) await form.change(field, { [field.field_value]: code, [field.field_text]: code })
  },
} satisfies FieldKind
