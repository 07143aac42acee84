import type { FileRequest } from "./messages.ts"

/** Has the user pick files for a view, whose own browser has no windows to ask in. */
export function pickFiles({ accept, isMultiple }: FileRequest): Promise<readonly File[]> {
  const { promise, resolve } = Promise.withResolvers<readonly File[]>()
  const input = document.createElement("input")
  Object.assign(input, { type: "file", accept, multiple: isMultiple })
  input.addEventListener("change", () => resolve([...(input.files ?? [])]))
  input.addEventListener("cancel", () => resolve([]))
  input.click()
  return promise
}
