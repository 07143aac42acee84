/** Joins two runs of text so that their words stay apart. Marks such as a full stop stand at their word. */
export function joinWords(left: string, right: string): string {
  const touches = /[\s([{“‘]$/u.test(left) || /^[\s.,;:!?)\]}”’…]/u.test(right)
  return left === "" || right === "" || touches ? left + right : `${left} ${right}`
}
