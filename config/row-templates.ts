export type RowTemplateName = string
