/*
 * Lets the user choose the one agent of the composer, or none. The agents come from the shared
 * source and pass through the searched list; the current choice is watched in the form. A press
 * writes the new choice through the composer and closes the whole menu.
 */
import { useFormContext, useWatch } from "react-hook-form"
import { ListPages } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useChatComposer } from "../../form/ChatInputContext.ts"
import type { ChatInputRecord } from "../../input-data/ChatInputRecord.ts"
import { ChatInputAgentItem } from "../list/ChatInputAgentItem.tsx"
import { ChatInputLargeListItem } from "../list/ChatInputLargeListItem.tsx"
import { ChatInputList } from "../list/ChatInputList.tsx"
import { useChatInputSettingsMenu } from "./ChatInputSettingsMenuProvider.tsx"
import { SearchedList } from "./SearchedList.tsx"
import type { ListSubmenuProps } from "./SubmenuContent.tsx"

export function AgentsSubmenu({ source, hasAutoFocus }: ListSubmenuProps) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const composer = useChatComposer()
  const { onOpenChange } = useChatInputSettingsMenu()
  const { control } = useFormContext<ChatInputRecord>()
  // Watched, not read once, so the check mark follows the form when the agent changes elsewhere.
  const chosen = useWatch({ control, name: "agent" })
  // Null clears the agent. Since only one can be chosen, a press settles the matter and the menu
  // closes, unlike with the connectors.
  const choose = (agent: ChatInputRecord["agent"]): void => {
    composer.setValues({ agent })
    onOpenChange(false)
  }
  // The row for no agent is drawn beside the results and isn't searched itself. Like them, it
  // appears only while the search leaves at least one agent.
  return (
    <SearchedList
      items={source.items.filter((item) => item.type === "agent")}
      read={source.reads.agent}
      hasAutoFocus={hasAutoFocus}
    >
      {(agents) => (
        <ChatInputList>
          <ChatInputLargeListItem
            isCompact
            name={t("no_agent")}
            isSelected={!chosen}
            onSelect={() => choose(null)}
          />
          <ListPages items={agents} getKey={({ id }) => id}>
            {({ id, name, description, data: { avatar } }) => (
              <ChatInputAgentItem
                agent={{ is: "wendle-agent", id, name, description, avatar }}
                isSelected={chosen?.id === id}
                onSelect={() => choose({ is: "wendle-agent", id })}
              />
            )}
          </ListPages>
        </ChatInputList>
      )}
    </SearchedList>
  )
}
