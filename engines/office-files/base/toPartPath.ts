/** Some programs write the names of parts with a slash before them, or with those of Windows between their folders. */
export const toPartPath = (name: string): string => name.replaceAll("\\", "/").replace(/^\/+/, "")
