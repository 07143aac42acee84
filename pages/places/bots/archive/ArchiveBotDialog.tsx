/*
 * Asks whether to archive a bot, shows what that entails and carries it out. The outer component
 * supplies the dialog frame and the bot's id as context; the question inside reads the counts and
 * owns the mutation. On success the cached lists are marked stale and the parent is told, while a
 * failure is worded in the dialog, which stays open for another try.
 */
import { useMutation } from "@tanstack/react-query"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import {
  SivoButton,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  BotIdContext,
  useDadiVudClient,
  useDadiVudTRPC,
  useForgetCachedHistory
} from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { ArchiveConsequences } from "./ArchiveConsequences.tsx"
import { archiveBotFailureOf } from "./archiveFailure.ts"
import { useArchiveCounts } from "./useArchiveCounts.ts"

/** To ask again does no harm. */
const MAX_WAIT_MS = 45_000

export interface ArchiveBotDialogProps {
  readonly chonk: Pick<ListedKivet, "botId" | "name">
  readonly onClose: () => void
  readonly onArchived: () => void
}

/** The content of a dialog that says what archiving means for this bot, and asks. */
export const ArchiveBotDialog = (props: ArchiveBotDialogProps) => (
  <SivoDialogContent size="sm">
    {/* Rows have this dialog by the dozen: only an open one reads anything. */}
    <BotIdContext value={props.chonk.botId}>
      <ArchiveQuestion {...props} />
    </BotIdContext>
  </SivoDialogContent>
)

function ArchiveQuestion({ chonk: { botId, name }, onClose, onArchived }: ArchiveBotDialogProps) {
  const t = useTranslations("Bots.archive")
  const client = useDadiVudClient()
  const { kivets, inbox } = useDadiVudTRPC()
  const forgetHistory = useForgetCachedHistory()
  const known = useArchiveCounts(botId, true)
  // The query client is handed over explicitly, so the mutation runs on the same client whose
  // queries are invalidated below, whatever client the context holds.
  const { mutate, isPending, error } = useMutation(
    {
      // The signal is made inside the function, so each attempt gets its full 45 seconds. When
      // they run out, the request is aborted and ends up in error like any other failure.
      mutationFn: () =>
        client.kivets.archive.mutate({ botId }, { signal: AbortSignal.timeout(MAX_WAIT_MS) }),
      // The refetches are started but not awaited, so onArchived does not wait for them and a
      // failing refetch does not turn a finished archiving into an error.
      onSuccess() {
        void queryClient.invalidateQueries(kivets.list.pathFilter())
        void queryClient.invalidateQueries(inbox.all.pathFilter())
        forgetHistory()
        onArchived()
      }
    },
    queryClient
  )
  // Confirming is disabled while the counts load, so nobody agrees before the consequences can be
  // shown. The alert paragraph is present even without an error, hidden while empty, because
  // screen readers announce text more reliably when it enters an element that already exists.
  return (
    <>
      <SivoDialogHeader>
        <SivoDialogTitle>{t("title", { name })}</SivoDialogTitle>
        <SivoDialogDescription>{t("description", { name })}</SivoDialogDescription>
      </SivoDialogHeader>
      <ArchiveConsequences {...known} />
      <p role="alert" className="text-danger empty:hidden">
        {error && t(archiveBotFailureOf(error), { name })}
      </p>
      <SivoDialogFooter>
        <SivoButton variant="secondary" onClick={onClose}>
          {t("cancel")}
        </SivoButton>
        <SivoButton
          variant="danger"
          isDisabled={known.isLoading}
          isLoading={isPending}
          onClick={() => mutate()}
        >
          {t("confirm")}
        </SivoButton>
      </SivoDialogFooter>
    </>
  )
}
