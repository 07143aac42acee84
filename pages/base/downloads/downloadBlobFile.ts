/** Saves bytes as a download of the page. */
export function downloadBlobFile({
  blob,
  filename
}: {
  readonly blob: Blob
  readonly filename: string
}): void {
  const link = document.createElement("a")
  link.href = URL.createObjectURL(blob)
  link.download = filename
  link.click()
  // The browser has taken the bytes by the next task.
  setTimeout(() => URL.revokeObjectURL(link.href))
}
