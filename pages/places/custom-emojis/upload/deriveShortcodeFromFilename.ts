const MAX_LENGTH = 64

/** What a picture's file is called, as far as a shortcode can say it. Empty when nothing is left. */
export const deriveShortcodeFromFilename = (fileName: string): string =>
  fileName
    .replace(/\.[^.]*$/, "")
    .normalize("NFKD")
    .replaceAll(/\p{M}/gu, "")
    .toLowerCase()
    .replaceAll(/[^a-z0-9_+]+/g, "-")
    .slice(0, MAX_LENGTH)
    .replaceAll(/^-+|-+$/g, "")
