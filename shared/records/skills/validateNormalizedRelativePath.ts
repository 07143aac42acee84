/** Whether a path stays in its directory, and can be written in one way only. */
export const validateNormalizedRelativePath = (path: string): boolean =>
  path === path.trim() &&
  !path.includes("\\") &&
  path.split("/").every((segment) => segment !== "" && segment !== "." && segment !== "..")
