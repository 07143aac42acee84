/** Asks for a picture on this computer. Null when nobody chooses one. */
export function choosePicture(): Promise<File | null> {
  const input = document.createElement("input")
  input.type = "file"
  input.accept = "image/*"
  const { promise, resolve } = Promise.withResolvers<File | null>()
  input.addEventListener("change", () => resolve(input.files?.[0] ?? null))
  input.addEventListener("cancel", () => resolve(null))
  input.click()
  return promise
}
