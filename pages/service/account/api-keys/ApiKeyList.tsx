/*
 * Lists the keys and runs the two changes that their rows ask for. A row calls back once its
 * question is confirmed, the mutation goes to the service, and the list is invalidated afterwards,
 * whether it worked or not. A successful rotation also puts the new secret into local state, which
 * opens the dialog that shows it. Failures appear as a toast, so the rejected promises are
 * swallowed where the rows get their callbacks.
 */
import { useMutation, useQueryClient, useSuspenseQuery } from "@tanstack/react-query"
import { useState } from "react"
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle,
  SivoTypographyP,
  toast,
  useCopied
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { createApiKeyCacheUtils, procedureUtils } from "../../query/index.ts"
import { OskaApiKeyRow } from "./OskaApiKeyRow.tsx"

/** The keys with which the command-line tool works in the person's name. */
export function ApiKeyList() {
  const t = useTranslations("Shared.Account.extensions.cli.api_key_management")
  const { invalidate } = createApiKeyCacheUtils(procedureUtils, useQueryClient())
  // Suspends until the keys are there, so the empty text never stands in for a list that is still
  // loading.
  const { data: keys } = useSuspenseQuery(procedureUtils.apiKey.listApiKeys.queryOptions())
  // Both the content of the dialog and the switch that opens it; null means closed. It lives only
  // in this component's state, so closing the dialog drops it.
  const [secret, setSecret] = useState<string | null>(null)
  const onError = () => toast.error(t("failed"))
  const { mutateAsync: rotate } = useMutation(
    procedureUtils.apiKey.rotate.mutationOptions({
      // The secret comes with the answer to the rotation and is taken from there, not from the
      // list.
      onSuccess: ({ secret }) => setSecret(secret),
      onError,
      onSettled: invalidate
    })
  )
  // A failed deletion also reads the list again, since the key may be gone although the answer was
  // an error.
  const { mutateAsync: remove } = useMutation(
    procedureUtils.apiKey.delete.mutationOptions({ onError, onSettled: invalidate })
  )
  return (
    <div className="py-3.25">
      <SivoTypographyP size="sm" weight="medium">
        {t("title")}
      </SivoTypographyP>
      <SivoTypographyP size="sm" variant="muted">
        {t(keys.length > 0 ? "description" : "empty")}
      </SivoTypographyP>
      <ul className="pt-1">
        {keys.map((key) => (
          <OskaApiKeyRow
            key={key.id}
            apiKey={key}
            onRotate={(id) => rotate({ id }).catch(() => {})}
            onDelete={(id) => remove({ id }).catch(() => {})}
          />
        ))}
      </ul>
      <NewKeyDialog secret={secret} onClose={() => setSecret(null)} />
    </div>
  )
}

interface NewKeyDialogProps {
  /**
   * Null keeps the dialog closed.
   */
  readonly secret: string | null
  readonly onClose: () => void
}

/**
 * Open exactly while there is a secret. The dialog's own ways of closing and the button both end
 * in `onClose`, which has to clear the secret, or the dialog stays open. A report that it has
 * opened is ignored.
 */
function NewKeyDialog({ secret, onClose }: NewKeyDialogProps) {
  const t = useTranslations("Shared.Account.extensions.cli.api_key_management.new_key")
  // Set from the result of copying, so the check mark does not appear when copying failed.
  const [isCopied, setCopied] = useCopied()
  return (
    <SivoDialog open={secret !== null} onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent>
        <SivoDialogHeader>
          <SivoDialogTitle>{t("title")}</SivoDialogTitle>
          <SivoDialogDescription>{t("description")}</SivoDialogDescription>
        </SivoDialogHeader>
        <code dir="ltr" className="block rounded-control bg-muted p-2 break-all select-all">
          {secret}
        </code>
        <SivoDialogFooter>
          <SivoButton variant="secondary" onClick={onClose}>
            {t("done")}
          </SivoButton>
          <SivoButton
            icon={isCopied ? IconCheck : IconCopy}
            onClick={async () => setCopied(await copyTextToClipboard(secret ?? ""))}
          >
            {t("copy")}
          </SivoButton>
        </SivoDialogFooter>
      </SivoDialogContent>
    </SivoDialog>
  )
}
