/*
 * Starts an export of the person's chat data and, when it succeeds, swaps the export button for a
 * download link. The mutation's result is the link's address, so it is held only as long as this
 * component stays mounted. Success and failure are both announced by a toast.
 */
import { useMutation } from "@tanstack/react-query"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { procedureUtils } from "../../query/index.ts"
import { useAnviloSharedContext } from "../console/AnviloSharedProvider.tsx"
import { externalAnchorProps } from "../help-links/externalAnchorProps.ts"

export interface WendleExportProps {
  /**
   * The caller supplies the procedures, of which only the chat branch is required.
   */
  readonly chatProcedures: Pick<typeof procedureUtils, "chat">
}

/** Has the service write all that it keeps of the person's chats into a file. */
export function WendleExport({ chatProcedures }: WendleExportProps) {
  const t = useTranslations("Shared.Account.export.chat")
  const { appName = "Wendle" } = useAnviloSharedContext().extra
  const {
    data: address,
    isPending,
    mutate: exportData
  } = useMutation(
    chatProcedures.chat.user.exportPersonalData.mutationOptions({
      onSuccess: () => toast.success(t("exported", { appName })),
      onError: () => toast.error(t("exportFailed", { appName }))
    })
  )
  // After a failure there is no address, so the export button returns and can be pressed again.
  if (address) {
    return (
      <SivoButton variant="secondary" href={address} {...externalAnchorProps(address)}>
        {t("download", { appName })}
      </SivoButton>
    )
  }
  return (
    <SivoButton variant="secondary" isDisabled={isPending} onClick={() => exportData()}>
      {t(isPending ? "exporting" : "export", { appName })}
    </SivoButton>
  )
}
