/*
 * Shows a proposed plugin with its components and saves it on request. The card only displays;
 * useProposalSaving supplies its saving state and handler, and calls back here with the outcome.
 * Success refreshes the cached plugin data and marks the proposal in the cached messages, while
 * failure becomes a toast that depends on the kind of refusal.
 */
import { useMutation } from "@tanstack/react-query"
import { TRPCClientError } from "@trpc/client"
import { memo } from "react"
import { IconPuzzlePiece, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { invalidatePluginLibraryCaches } from "../../../parts/plugins/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { markPluginProposalValidated, getChatMessagesCache } from "../../chat-data/index.ts"
import { refreshPluginViewUiResources } from "../../message-model/index.ts"
import type { PartProps } from "../parts/PartProps.ts"
import { ProposalCard } from "./ProposalCard.tsx"
import { useProposalSaving } from "./useProposalSaving.ts"

/** A plugin that the assistant has made, or a change to one. */
export const PluginChangeProposalMessagePart = memo(function PluginChangeProposalMessagePart({
  part
}: PartProps<"plugin_change_proposal">) {
  const { pluginName, description, components = [] } = part
  const t = useTranslations("Chat.message.proposal")
  const tError = useTranslations("Chat.plugin_proposal.errors")
  const { mutateAsync } = useMutation(
    procedureUtils.plugins.saveProposal.mutationOptions(),
    queryClient
  )
  const saving = useProposalSaving({
    part,
    save: mutateAsync,
    // The two refreshes run unawaited, so marking the proposal does not wait for them.
    onSaved(target) {
      void invalidatePluginLibraryCaches({ queryClient, procedureUtils })
      void refreshPluginViewUiResources(queryClient, { pluginName })
      markPluginProposalValidated(getChatMessagesCache(), target)
    },
    // The namespace is tested first, since it gives the most exact message. Without one,
    // UNPROCESSABLE_CONTENT is read as a reserved name, and any other code, or none, gets the
    // general message.
    onFailed(error) {
      const { code, namespace } = readRefusal(error)
      if (namespace) toast.error(tError("reserved_namespace", { name: pluginName, namespace }))
      else if (code !== "UNPROCESSABLE_CONTENT") toast.error(tError("save"))
      else toast.error(tError("reserved_name", { name: pluginName }))
    }
  })
  return (
    <ProposalCard
      {...saving}
      icon={IconPuzzlePiece}
      title={t("plugin", { name: pluginName })}
      description={description}
    >
      {components.length > 0 && (
        <ul className="grid gap-2">
          {components.map(({ name, description }) => (
            <li key={name} className="wrap-anywhere">
              <span className="font-medium">{name}</span>
              {description && <span className="block text-muted">{description}</span>}
            </li>
          ))}
        </ul>
      )}
    </ProposalCard>
  )
})

/** Some names are kept for the service's own plugins. */
function readRefusal(error: unknown): { readonly code?: unknown; readonly namespace?: string } {
  // Errors that did not come from tRPC, such as a thrown TypeError, yield neither field and so end
  // in the general message.
  if (!(error instanceof TRPCClientError)) return {}
  const { code, reservedPluginNamespace: namespace } = (error.data ?? {}) as Readonly<
    Record<string, unknown>
  >
  // The data is untyped, so the namespace is passed on only if it really is a string.
  return { code, ...(typeof namespace === "string" && { namespace }) }
}
