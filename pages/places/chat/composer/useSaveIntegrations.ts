/*
 * Turns a change of connectors in the composer into two saved lists: the stored default and, once
 * the chat has an id, the chat's own integrations. Both go through the same merge, which keeps ids
 * that the composer could not show. When the service refuses, the stored default and the composer
 * return to their earlier state.
 */
import { useCallback, type RefObject } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  persistSelectedIntegrations,
  readDefaultIntegrations
} from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { ChatInputHandle, IntegrationsChange } from "../../../talk/composer/index.ts"
import { useUpdateChatIntegrations } from "./useUpdateChatIntegrations.ts"

export interface SaveIntegrationsOptions {
  readonly chatId: string | null
  readonly isTemporary: boolean
  readonly input: RefObject<ChatInputHandle | null>
}

/** Keeps the connectors that the user chooses beside a message: with the chat, and for new ones. */
export function useSaveIntegrations({
  chatId,
  isTemporary,
  input
}: SaveIntegrationsOptions): (change: IntegrationsChange) => void {
  const t = useTranslations("Chat.integrations")
  const { mutate } = useUpdateChatIntegrations()
  return useCallback(
    ({ connectors, before }) => {
      const chosen = connectors.map(({ id }) => id)
      // What was chosen before counts as seen, so a connector just switched off is not carried
      // over. With a, b and c stored, b not callable, a and c chosen before and c chosen now, the
      // result is b, c.
      const seen = new Set([...before, ...connectors].map(({ id }) => id))
      const update = (ids: readonly string[]) => [
        ...getHidden(ids).filter((id) => !seen.has(id)),
        ...chosen
      ]
      const persist = (ids: readonly string[]): void => {
        // Nothing of a temporary chat may stay on the disk.
        if (!isTemporary) persistSelectedIntegrations(ids)
      }
      // Read before the first write, since onError puts this very list back.
      const defaults = readDefaultIntegrations()
      persist(update(defaults))
      if (chatId === null) return
      const chat = queryClient.getQueryData(procedureUtils.chat.byId.queryKey({ id: chatId }))
      mutate(
        { id: chatId, integrations: update(chat?.integrations ?? []) },
        {
          onError() {
            persist(defaults)
            input.current?.setValues({ connectors: before })
            toast.error(t("not_saved"))
          }
        }
      )
    },
    [chatId, isTemporary, input, mutate, t]
  )
}

/** The composer does not show what can't be called just now, so nobody has switched it off. */
function getHidden(ids: readonly string[]): readonly string[] {
  const list = queryClient.getQueryData(procedureUtils.integrations.listForChat.queryKey())
  // Without a loaded list, every id counts as hidden; the caller still drops the seen ones.
  if (!list) return ids
  const hidden = list.items.filter(({ computedInfo }) => !computedInfo.canCallConnector)
  const hiddenIds = new Set(hidden.map(({ id }) => id))
  return ids.filter((id) => hiddenIds.has(id))
}
