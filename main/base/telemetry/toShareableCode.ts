/** The name or code of an error, if it is one: other texts may tell of people's files. */
export function toShareableCode(code: string): string {
  return /^[A-Za-z][\w.:-]{0,63}$/.test(code) ? code : "other"
}
