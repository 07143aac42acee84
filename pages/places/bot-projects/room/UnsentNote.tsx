import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRoomOutbox } from "../../../bots/projects/index.ts"

/** Why a post isn't in the room yet, and what can be done about it. */
export function UnsentNote({ postId }: { readonly postId: string }) {
  const t = useTranslations("Bots.room.unsent")
  const { outbox, unsent } = useRoomOutbox()
  const status = unsent.get(postId)?.status
  if (!status) return null
  const isWaiting = status.kind === "sending"
  return (
    <p role="status" className="mt-1 flex flex-wrap items-center gap-1 text-ui-xs text-muted">
      {isWaiting ? t(status.cause ?? "sending") : t(status.reason)}
      {(!isWaiting || status.cause !== null) && (
        <>
          <SivoButton variant="ghost" size="sm" onClick={() => outbox.tryAgain(postId)}>
            {t(isWaiting ? "try_now" : "try_again")}
          </SivoButton>
          <SivoButton variant="ghost" size="sm" onClick={() => outbox.discard(postId)}>
            {t("discard")}
          </SivoButton>
        </>
      )}
    </p>
  )
}
