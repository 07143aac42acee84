import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { toFileNameParts } from "./paths.ts"

/** The document that an address in another one means. Null for what lies outside of the documents. */
export function pathBeside(document: string | null, address: string | undefined): string | null {
  if (document === null || !address || /^(?:[a-z][\w+.-]*:|[/#?])/i.test(address)) return null
  const { folder } = toFileNameParts(document)
  try {
    const steps = folder === null ? [] : folder.split("/")
    for (const step of decodeURIComponent(address.split(/[?#]/)[0]!).split("/")) {
      if (step === "..") {
        if (steps.pop() === undefined) return null
      } else if (step !== "." && step !== "") steps.push(step)
    }
    const path = steps.join("/")
    return isDocumentsPath(path) ? path : null
  } catch {
    return null
  }
}
