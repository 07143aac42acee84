/*
 * Draws an idle bot with a fixed look beside a thinking loader, all hidden from screen readers, so
 * whatever surrounds it has to carry the label.
 */
import { SivoTaskLoader } from "../../../base/design-system/index.ts"
import { KivetAvatar, type KivetLook } from "../../../bots/faces/index.ts"

/** Its face until it has an id of its own. */
const LEAD_TO_BE = "lead-to-be"
const UNNAMED_LEAD_LOOK: KivetLook = {
  way: "teal",
  coat: "tuft",
  ears: "round",
  accessory: "none"
}

export const FutureLead = () => (
  <span aria-hidden className="flex shrink-0 items-end gap-1">
    <KivetAvatar botId={LEAD_TO_BE} name="" size="header" look={UNNAMED_LEAD_LOOK} state="idle" />
    <SivoTaskLoader variant="thinking" />
  </span>
)
