/** A text as one field: in quotes where it would be read as something else. */
export function quoteField(text: string, delimiter: string, isQuoted = false): string {
  const needsQuotes = /["\r\n]/.test(text) || text.includes(delimiter)
  return isQuoted || needsQuotes ? `"${text.replaceAll('"', '""')}"` : text
}
