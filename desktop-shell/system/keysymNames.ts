/** What X and Wayland desktops call the keys that type no character, by their names in accelerators. */
export const keysymNames: Readonly<Record<string, string>> = {
  Space: "space",
  Tab: "Tab",
  Enter: "Return",
  Escape: "Escape",
  Backspace: "BackSpace",
  Delete: "Delete",
  Insert: "Insert",
  Home: "Home",
  End: "End",
  PageUp: "Page_Up",
  PageDown: "Page_Down",
  Up: "Up",
  Down: "Down",
  Left: "Left",
  Right: "Right",
  PrintScreen: "Print",
  NumAdd: "KP_Add",
  NumSubtract: "KP_Subtract",
  NumMultiply: "KP_Multiply",
  NumDivide: "KP_Divide",
  NumDecimal: "KP_Decimal",
  NumEnter: "KP_Enter",
  ...numbered(10, (index) => [`Num${index}`, `KP_${index}`]),
  ...numbered(24, (index) => [`F${index + 1}`, `F${index + 1}`])
}

/**
 * Makes the entries for keys that differ only in a number. The index runs from 0 to count - 1: ten
 * give Num0 to Num9, while the function keys add one, so index 23 gives F24 and there is no F0.
 */
function numbered(
  count: number,
  entry: (index: number) => readonly [string, string]
): Record<string, string> {
  return Object.fromEntries(Array.from({ length: count }, (_, index) => entry(index)))
}
