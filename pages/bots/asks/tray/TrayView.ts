/** Folded to a line, a list of what waits, or one card. */
export type TrayView =
  | { readonly kind: "folded" }
  | { readonly kind: "list" }
  | { readonly kind: "card"; readonly askId: string }

export const TRAY_FOLDED: TrayView = { kind: "folded" }
export const TRAY_LIST: TrayView = { kind: "list" }
