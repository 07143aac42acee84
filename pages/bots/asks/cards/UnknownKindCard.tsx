/*
 * Stands in for an ask that can't be drawn here, naming the bot and pointing to an update. It has
 * no buttons, so the ask can be neither answered nor dismissed from it.
 */
import { InteractionCard } from "../../../talk/asking/index.ts"
import { plain } from "../words/browserSteps.ts"
import { useAskTexts } from "../words/useAskTexts.ts"

export interface UnknownKindCardProps {
  readonly botName: string
}

/** An ask of a kind that came after this version. */
export function UnknownKindCard({ botName }: UnknownKindCardProps) {
  const t = useAskTexts()
  return (
    <InteractionCard
      kind="question"
      title={t("unknown_kind.title")}
      data-testid="oska-inbox-unknown-kind"
    >
      <p className="text-muted">
        {t("unknown_kind.from", { bot: plain(botName) })} {t("unknown_kind.update")}
      </p>
    </InteractionCard>
  )
}
