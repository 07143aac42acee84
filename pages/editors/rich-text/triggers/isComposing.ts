/** Keys that an input method takes come with this code, before its composition is told. */
export function isComposing(event: KeyboardEvent): boolean {
  return event.isComposing || event.keyCode === 229
}
