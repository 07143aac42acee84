/*
 * Splits the views of a bot in two: those that are coming, which isComing recognises, and the
 * rest, for which WhyNot draws a centred note. The two halves come from one type, so a view that
 * isComing has ruled out can go straight to WhyNot. Where something can be done, the note has a
 * button that calls a function of the view itself.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useForgetCachedHistory, type BotView } from "../../../bots/procedures/index.ts"
import { CenteredNote } from "./CenteredNote.tsx"
import { newBotLossLine, type BotBelongings } from "./newBotLossLine.ts"

type ComingBot = Extract<BotView, { readonly kind: "ready" | "starting" | "not_started" }>

/** It runs, or will do so in a moment. */
export const isComing = (view: BotView): view is ComingBot =>
  view.kind === "ready" || view.kind === "starting" || view.kind === "not_started"

interface WhyNotProps {
  /**
   * Without the coming kinds, the switch below covers what is left and needs no default.
   */
  readonly view: Exclude<BotView, ComingBot>
  readonly bot: string
  /** Null where nobody knows. */
  readonly had: BotBelongings | null
}

/** Why a bot has no threads to show, and what its user can do about it. */
export function WhyNot({ view, bot, had }: WhyNotProps) {
  const t = useTranslations("Bots.page")
  const forgetHistory = useForgetCachedHistory()
  switch (view.kind) {
    case "ended":
      return (
        <CenteredNote text={t("ended", { bot: view.name ?? bot })} detail={newBotLossLine(had, t)}>
          <SivoButton
            isLoading={view.isStarting}
            onClick={() => {
              // The cached history goes first, so that the new start does not begin with threads
              // that the ended bot had.
              forgetHistory()
              view.startAgain()
            }}
          >
            {t("start_again")}
          </SivoButton>
        </CenteredNote>
      )
    case "stopped":
    case "start_failed":
      // The kind is also the key of its text, so both cases need an entry of that name.
      return (
        <CenteredNote text={t(view.kind, { bot })}>
          <SivoButton isLoading={view.isStarting} onClick={view.start}>
            {t("start_again")}
          </SivoButton>
        </CenteredNote>
      )
    case "unavailable":
      return (
        <CenteredNote text={t("unavailable", { bot })}>
          <SivoButton variant="secondary" isLoading={view.isRetrying} onClick={view.retry}>
            {t("retry")}
          </SivoButton>
        </CenteredNote>
      )
    case "refused":
      return <CenteredNote text={t("refused", { refusal: view.refusal })} />
  }
}
