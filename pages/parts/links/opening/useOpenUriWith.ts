/*
 * Binds openUri to one set of commands and one click source, so a component passes just the
 * address. The result is returned in both feedback modes; "toast" also shows it to the user first.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { UriOpenResult } from "./linkOpenOutcomes.ts"
import { openUri } from "./openUri.ts"
import { showUriOpenResult } from "./showUriOpenResult.ts"
import type { LinkClickSource, UriCommands } from "./UriCommands.ts"

export interface OpenUri {
  /**
   * False still leaves openUri usable: web addresses go to the browser, and others give
   * "unhandled".
   */
  readonly isAvailable: boolean
  readonly openUri: (
    url: URL,
    options?: { readonly invertTarget?: boolean }
  ) => Promise<UriOpenResult>
}

/** Opens addresses that were clicked in one place. With "silent" the caller tells what became of it. */
export function useOpenUriWith(
  commands: UriCommands | null,
  source: LinkClickSource,
  errorFeedback: "toast" | "silent"
): OpenUri {
  const t = useTranslations("Code.session.thread.uri_link")
  // Memoized so that the functions can be passed down without changing at each render.
  return useMemo(
    () => ({
      isAvailable: commands !== null,
      openUri: async (url, { invertTarget } = {}) => {
        const result = await openUri({ commands, source, url, invertTarget })
        if (errorFeedback === "toast") showUriOpenResult(t, result, url)
        return result
      }
    }),
    [commands, source, errorFeedback, t]
  )
}
