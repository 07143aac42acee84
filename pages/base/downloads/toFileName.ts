const LONGEST_NAME = 80

/**
 * A title as the name of a file, without its ending. By characters: half of a letter would be a broken one. Each system
 * refuses others of these signs.
 */
export const toFileName = (title: string | null, untitled = "document"): string =>
  Array.from((title ?? "").replace(/[\s\p{Cc}\\/:*?"<>|]+/gu, " ").trim())
    .slice(0, LONGEST_NAME)
    .join("")
    .replace(/^\.+|[. ]+$/g, "") || untitled
