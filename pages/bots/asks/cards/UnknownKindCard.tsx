import { InteractionCard } from "../../../talk/asking/index.ts"
import { plain } from "../words/browserSteps.ts"
import { useAskTexts } from "../words/useAskTexts.ts"

export interface UnknownKindCardProps {
  readonly botName: string | null
}

/** An ask of a kind that came after this version. */
export function UnknownKindCard({ botName }: UnknownKindCardProps) {
  const t = useAskTexts()
  const from = botName === null ? [] : [t("unknown_kind.from", { bot: plain(botName) })]
  return (
    <InteractionCard
      kind="question"
      title={t("unknown_kind.title")}
      data-testid="oska-inbox-unknown-kind"
    >
      <p className="text-muted">{[...from, t("unknown_kind.update")].join(" ")}</p>
    </InteractionCard>
  )
}
