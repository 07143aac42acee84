import { SivoButton, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CallbackTrouble, InteractionCard } from "../../asking/index.ts"

interface AppCallCardProps {
  /** What the app is called; absent when nobody here knows it. */
  readonly app: string | undefined
  readonly onGoOnWithout: () => void
}

/** An app does what the answer needs. */
export function RunningAppCard({ app, onGoOnWithout }: AppCallCardProps) {
  const t = useTranslations("Chat.app_calls")
  return (
    <InteractionCard
      kind="question"
      title={t("running", { app: app ?? "none" })}
      aside={<SivoLoader size="sm" aria-hidden />}
    >
      <div>
        <SivoButton variant="secondary" onClick={onGoOnWithout}>
          {t("go_on")}
        </SivoButton>
      </div>
    </InteractionCard>
  )
}

interface MissingAppCardProps extends AppCallCardProps {
  /** Absent where it can't be opened. */
  readonly onOpen: (() => void) | undefined
  readonly hasFailed: boolean
}

/** The answer needs an app that is not open here, or not any more. */
export function MissingAppCard({ app, hasFailed, onOpen, onGoOnWithout }: MissingAppCardProps) {
  const t = useTranslations("Chat.app_calls")
  const name = app ?? "none"
  return (
    <InteractionCard kind="question" title={t("missing_title", { app: name })}>
      <p>{t("missing")}</p>
      <div className="flex flex-wrap gap-2">
        {onOpen && <SivoButton onClick={onOpen}>{t("open", { app: name })}</SivoButton>}
        <SivoButton variant="secondary" onClick={onGoOnWithout}>
          {t("go_on")}
        </SivoButton>
      </div>
      {hasFailed && <CallbackTrouble text={t("not_sent")} />}
    </InteractionCard>
  )
}
