/*
 * Gives a memoized function that opens the address of an artifact through openUri, and hands it to
 * openExternalUrl when that reports an error.
 */
import { useMemo } from "react"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../../parts/links/index.ts"
import { openExternalUrl } from "../../../service/navigation/index.ts"
import { isRenderableArtifact } from "../../session-lists/index.ts"

export interface OpenArtifact {
  readonly isAvailable: boolean
  readonly openArtifact: (
    artifact: Pick<SessionArtifact, "kind" | "externalUrl">,
    options?: { readonly invertTarget?: boolean }
  ) => Promise<void>
}

/** Opens what came of a session where its address belongs, and in the browser when that fails. */
export function useOpenArtifact(): OpenArtifact {
  const { isAvailable, openUri } = useOpenUriWith(
    useModuleLinkCommands(),
    "artifact_card",
    "silent"
  )
  return useMemo(
    () => ({
      isAvailable,
      async openArtifact(artifact, { invertTarget = false } = {}) {
        // URL.parse gives null for a malformed address instead of throwing. Such an artifact, or
        // one that cannot be rendered, is passed over silently, and the promise still resolves.
        const url = URL.parse(artifact.externalUrl)
        if (!url || !isRenderableArtifact(artifact)) return
        // Any other result ends here, so that nothing is opened a second time.
        if ((await openUri(url, { invertTarget })) === "error") openExternalUrl(url.href)
      }
    }),
    [isAvailable, openUri]
  )
}
