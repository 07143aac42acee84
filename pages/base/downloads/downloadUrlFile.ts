/** Saves the file at an address of the app as a download of the page. */
export function downloadUrlFile({
  href,
  filename
}: {
  readonly href: string
  readonly filename: string
}): void {
  const link = document.createElement("a")
  link.href = href
  link.download = filename
  link.click()
}
