// With "u" only halves of a pair match as surrogates.
const unusual = /[&<>"'\p{Cc}\p{Cs}\ufffe\uffff]/u
const everyUnusual = /[&<>"'\p{Cc}\p{Cs}\ufffe\uffff]/gu

const entities: Readonly<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;"
}

/** For texts and attributes. Characters that XML refuses become blanks: one would cost the whole picture. */
export function escapeXml(text: string): string {
  return unusual.test(text)
    ? text.replace(everyUnusual, (character) => entities[character] ?? " ")
    : text
}
