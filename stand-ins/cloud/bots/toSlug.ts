/** For addresses. Empty for a name without Latin letters and digits. */
export const toSlug = (name: string, maxLength: number): string =>
  name
    .normalize("NFKD")
    .toLowerCase()
    .replaceAll(/[^a-z0-9]+/g, "-")
    .replaceAll(/^-+|-+$/g, "")
    .slice(0, maxLength)
