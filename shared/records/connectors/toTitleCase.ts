/** A name of the service's own as people read it: "google_drive" is "Google Drive". */
export const toTitleCase = (name: string): string =>
  name
    .split(/[_\-\s]+/)
    .filter(Boolean)
    .map(withCapital)
    .join(" ")

export function withCapital(word: string): string {
  const [first = ""] = word
  return first.toUpperCase() + word.slice(first.length)
}
