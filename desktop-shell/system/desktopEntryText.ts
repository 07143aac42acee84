const escapes: Readonly<Record<string, string>> = {
  "\\": String.raw`\\`,
  "\n": String.raw`\n`,
  "\t": String.raw`\t`,
  "\r": String.raw`\r`
}

/** A text as a value in a desktop entry, the file by which Linux desktops know a program. */
export function escapeDesktopEntryString(text: string): string {
  return text.replace(/[\\\n\t\r]/g, (character) => escapes[character] ?? character)
}

/**
 * One argument of an entry's command. It is quoted only where it must be: some openers take the quotes
 * for a part of the argument.
 */
export function formatDesktopEntryExecTarget(text: string): string {
  const quoted = /[\s"'\\><~|&;$*?#()`]/.test(text)
    ? `"${text.replace(/["`$\\]/g, String.raw`\$&`)}"`
    : text
  return escapeDesktopEntryString(quoted).replaceAll("%", "%%")
}
