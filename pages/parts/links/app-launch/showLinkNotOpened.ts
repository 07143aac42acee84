/*
 * Reports a link that did not open: "incomplete" has a text of its own, while other outcomes take
 * the first entry of their row in `LINK_OPEN_OUTCOMES`.
 */
import type { LinkNotOpened } from "#shared/desktop/navigation/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { LINK_OPEN_OUTCOMES } from "../opening/linkOpenOutcomes.ts"
import { showUriOpenResult, type UriLinkTranslator } from "../opening/showUriOpenResult.ts"

export function showLinkNotOpened(
  t: UriLinkTranslator,
  { outcome, scheme: protocol }: LinkNotOpened
): void {
  if (outcome === "incomplete") toast.error(t("incomplete"))
  else showUriOpenResult(t, LINK_OPEN_OUTCOMES[outcome][0], { protocol })
}
