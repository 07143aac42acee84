import type { EditableElement } from "../../../office-files/index.ts"

/** Writes each kind of edit into the root of a part that it changes. Throws when its target has gone. */
export type AppliersOf<Fields> = {
  readonly [Kind in keyof Fields]: (
    root: EditableElement,
    edit: { readonly kind: Kind } & Fields[Kind]
  ) => void
}
