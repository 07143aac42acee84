/*
 * Draws the agent and the connectors that the form holds at the moment. Both are watched, so a
 * change made anywhere in the form redraws them. Connectors bring their own name and icon, while
 * the agent is only a reference whose name is looked up in the queried agent list. Only the agent
 * can be taken out here, by a press on its button.
 */
import { useQuery } from "@tanstack/react-query"
import { useFormContext, useWatch } from "react-hook-form"
import {
  IconPlug,
  IconXmark,
  Image,
  SivoButton,
  SivoButtonTailIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { AgentReference } from "../input-data/ChatInputData.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { useChatComposer } from "./ChatInputContext.ts"

/** In the bar: who answers in place of the assistant, and with which connectors. */
export function ChosenItems() {
  const t = useTranslations("Chat.chat_input")
  const { control } = useFormContext<ChatInputRecord>()
  const [agent, connectors] = useWatch({ control, name: ["agent", "connectors"] })
  return (
    <>
      {agent && <ChosenAgent agent={agent} />}
      {connectors.length > 0 && (
        <ul aria-label={t("connectors")} className="flex items-center gap-1 px-1">
          {connectors.map(({ id, name, iconUrl }) => (
            <li key={id} title={name} className="animate-settle [--settle-from:0px]">
              {iconUrl ? (
                <Image src={iconUrl} alt={name} width={16} height={16} />
              ) : (
                <IconPlug role="img" aria-label={name} size={16} className="text-muted" />
              )}
            </li>
          ))}
        </ul>
      )}
    </>
  )
}

function ChosenAgent({ agent }: { readonly agent: AgentReference }) {
  const t = useTranslations("Chat.chat_input")
  const composer = useChatComposer()
  // While the list is loading or could not be loaded, the empty default stands in for it. A list
  // fetched less than a minute ago is used again without a new request.
  const { data: agents = [] } = useQuery(
    procedureUtils.agent.list.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  // The general word also serves for an agent whose id is not in the list.
  const name = agents.find(({ id }) => id === agent.id)?.name ?? t("agent")
  return (
    <SivoButton
      variant="ghost"
      title={t("remove_agent", { name })}
      className="min-w-0 shrink"
      onClick={() => {
        composer.setValues({ agent: null })
        // The button disappears with the agent, so the focus moves to the composer instead of
        // being lost.
        composer.focus()
      }}
    >
      <span className="truncate">{name}</span>
      <SivoButtonTailIcon icon={IconXmark} />
    </SivoButton>
  )
}
