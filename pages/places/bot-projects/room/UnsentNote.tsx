import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRoomOutbox } from "../../../bots/projects/index.ts"

interface UnsentNoteProps {
  readonly postId: string
  /** Its author has decided. What they pressed goes, and they write on. */
  readonly onDecided: () => void
}

/** Why a post isn't in the room yet, and what can be done about it. */
export function UnsentNote({ postId, onDecided }: UnsentNoteProps) {
  const t = useTranslations("Bots.room.unsent")
  const { outbox, unsent } = useRoomOutbox()
  const status = unsent.get(postId)?.status
  if (!status) return null
  const isWaiting = status.kind === "sending"
  const decide = (act: (id: string) => void) => () => {
    act(postId)
    onDecided()
  }
  return (
    <p role="status" className="mt-1 flex flex-wrap items-center gap-1 text-ui-xs text-muted">
      {isWaiting ? t(status.cause ?? "sending") : t(status.reason)}
      {(!isWaiting || status.cause !== null) && (
        <>
          <SivoButton variant="ghost" size="sm" onClick={decide(outbox.tryAgain)}>
            {t(isWaiting ? "try_now" : "try_again")}
          </SivoButton>
          <SivoButton variant="ghost" size="sm" onClick={decide(outbox.discard)}>
            {t("discard")}
          </SivoButton>
        </>
      )}
    </p>
  )
}
