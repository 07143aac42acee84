/** Marks a line of a patch: it was added, removed, or stands around them. */
export type LineMark = "+" | "-" | " "

/** Lines as the body of a patch has them. A last one without a line break is said to have none. */
export function patchLines(prefix: LineMark, lines: readonly string[]): string {
  return lines
    .map((line, index) => {
      const marked = prefix + escapeSyntheticPatchLine(prefix, line)
      if (line.endsWith("\n")) return marked
      const isLast = index === lines.length - 1
      return isLast ? `${marked}\n\\ No newline at end of file\n` : `${marked}\n`
    })
    .join("")
}

/** A line break within a line would begin one that has no mark. */
const escapeSyntheticPatchLine = (prefix: LineMark, line: string): string =>
  line.replaceAll(/\n(?=[^])/g, `\n${prefix}`)
