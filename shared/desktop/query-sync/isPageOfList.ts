/** Infinite queries ask for each page with the direction in which they grow, which others do not. */
export function isPageOfList(input: unknown): boolean {
  const { direction } = (input ?? {}) as { readonly direction?: unknown }
  return direction === "forward" || direction === "backward"
}
