/** Of a person's name: the first letters of the first and the last word, as "MS" for Marit Solheim. */
export function getInitials(name: string): string {
  const letters = firstLetters(name)
  return join(letters.length > 1 ? [letters[0]!, letters.at(-1)!] : letters)
}

/** Of an organization's name: of its first two words, since the last one often says only "Ltd". */
export function getOrganizationInitials(name: string): string {
  return join(firstLetters(name).slice(0, 2))
}

function firstLetters(name: string): string[] {
  return name
    .split(/\s+/)
    .map((word) => /[\p{L}\p{N}]\p{M}*/u.exec(word)?.[0].toLocaleUpperCase() ?? "")
    .filter(Boolean)
}

/** Arabic letters would join into a word of their own; an invisible character keeps them apart. */
function join(letters: readonly string[]): string {
  return letters.join(/\p{Script=Arabic}/u.test(letters[0] ?? "") ? "\u200C" : "")
}
