/** Translators write the other words for a setting as one text, with commas between them. */
export function splitKeywords(keywords: string): string[] {
  return keywords.split(/[,،]/).map((keyword) => keyword.trim())
}
