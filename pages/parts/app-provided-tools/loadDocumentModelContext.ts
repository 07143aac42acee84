/*
 * Makes sure that the page has a model context, loading the polyfill on first need. Callers that
 * arrive during the installation share one promise.
 */
import type { ModelContext } from "#shared/webmcp/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"

let installation: Promise<void> | undefined

/** `document.modelContext`, ours where the browser has none. Only secure pages have one. */
export async function loadDocumentModelContext(): Promise<ModelContext | undefined> {
  if (typeof document === "undefined" || !isSecureContext) return undefined
  if (!getModelContext()) await (installation ??= install())
  return getModelContext()
}

const getModelContext = () => (document as { readonly modelContext?: ModelContext }).modelContext

async function install(): Promise<void> {
  try {
    const { installWebMCP } = await import("#shared/webmcp/index.ts")
    installWebMCP()
  } catch (cause) {
    logFailure("Failed to install the WebMCP polyfill", { cause })
    // The import suspends first, so the caller has stored its promise before this clears it; the
    // next call tries again.
    installation = undefined
  }
}
