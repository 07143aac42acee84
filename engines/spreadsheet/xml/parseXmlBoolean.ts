/** Nothing for what spells neither. */
export function parseXmlBoolean(text: string | undefined): boolean | undefined {
  // Spaces around the text are dropped, but case counts: " true " gives true, "TRUE" gives
  // undefined.
  switch (text?.trim()) {
    case "1":
    case "true":
      return true
    case "0":
    case "false":
      return false
    default:
      return undefined
  }
}
