import type { LinkOutcome } from "#shared/desktop/navigation/rpc.ts"
import { LINK_OPEN_OUTCOMES } from "../opening/linkOpenOutcomes.ts"
import { showUriOpenResult, type UriLinkTranslator } from "../opening/showUriOpenResult.ts"

export const showLinkNotOpened = (
  t: UriLinkTranslator,
  outcome: LinkOutcome,
  protocol: string
): void => showUriOpenResult(t, LINK_OPEN_OUTCOMES[outcome][0], { protocol })
