import { createContext, useContext } from "react"
import { captureException } from "../../../base/telemetry/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"

/** What became of an address that the app's own browser was to show. */
export type ScopedWebLinkOutcome = {
  readonly command: { readonly moduleId: string; readonly commandId: string }
} & (
  | { readonly _tag: "Opened" }
  /** The browser does not take this address. */
  | { readonly _tag: "Fallback" }
  | { readonly _tag: "Failed"; readonly errorType: string }
)

/** Opens an address in the app's own browser, beside what is shown. */
export type ScopedWebLinkOpener = (url: URL) => Promise<ScopedWebLinkOutcome>

/** Set where there is such a browser. */
export const ScopedWebLinkOpenerContext = createContext<ScopedWebLinkOpener | null>(null)

export const useOptionalScopedWebLinkOpener = (): ScopedWebLinkOpener | null =>
  useContext(ScopedWebLinkOpenerContext)

/** Nobody waits for it. What the app's browser does not take opens in the user's. */
export function openScopedWebLinkWithFallback(
  opener: ScopedWebLinkOpener,
  url: URL,
  href: string
): void {
  const open = async (): Promise<void> => {
    const { _tag } = await opener(url)
    if (_tag === "Fallback") openExternalUrl(href)
  }
  open().catch(captureException)
}
