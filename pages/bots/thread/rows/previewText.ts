const FENCE = /^\s*(?:```|~~~)/
const LINE_MARK = /^\s*(?:#{1,6} |> ?|[-*+] |\d+[.)] )/

/** The words of a text without its marks, line by line. */
export const previewText = (markdown: string): string =>
  markdown
    .split("\n")
    .filter((line) => !FENCE.test(line))
    .map((line) => withoutInlineMarks(line.replace(LINE_MARK, "")))
    .join("\n")

const withoutInlineMarks = (line: string): string =>
  line
    .replaceAll(/!?\[([^[\]]*)\]\([^()\s]*\)/g, "$1")
    .replaceAll(/(\*\*|__)(?=\S)([^\n]*?\S)\1/g, "$2")
    .replaceAll(/(?<![\w*])\*(?=\S)([^*\n]*\S)\*(?![\w*])/g, "$1")
    .replaceAll(/`([^`\n]+)`/g, "$1")
