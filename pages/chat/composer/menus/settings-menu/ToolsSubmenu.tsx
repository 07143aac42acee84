/*
 * Lists the tools of the composer's settings as rows that switch on and off. The settings say
 * which tools there are and what their access allows, the form holds what the user has chosen, and
 * a press writes through the composer into that form.
 */
import { useFormContext, useWatch } from "react-hook-form"
import { useChatComposer, useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import type { ChatInputRecord } from "../../input-data/ChatInputRecord.ts"
import { isSettingSuppressed, isSettingWrite } from "../../settings/ChatInputSettings.ts"
import { ChatInputLargeListItem } from "../list/ChatInputLargeListItem.tsx"
import { ChatInputList, ChatInputListRoot } from "../list/ChatInputList.tsx"
import { useGetChatToolLabel } from "../useGetChatToolLabel.ts"

export function ToolsSubmenu() {
  const getLabel = useGetChatToolLabel()
  const { details } = useChatInputSurroundings().settings.tools
  const composer = useChatComposer()
  const { control } = useFormContext<ChatInputRecord>()
  const tools = useWatch({ control, name: "tools" })
  return (
    <ChatInputListRoot>
      <ChatInputList>
        {Object.entries(details).map(([tool, access]) => {
          // The form's entry wins, also when it is false, and the access decides only where there
          // is none. A press writes the opposite of what is shown, so a tool that is on by default
          // gets an explicit false at its first press.
          const isOn = tools[tool] ?? !isSettingSuppressed({ access })
          return (
            <ChatInputLargeListItem
              key={tool}
              isCompact
              name={getLabel(tool)}
              isSelected={isOn}
              isDisabled={!isSettingWrite({ access })}
              // The menu stays open: one press seldom is all.
              onSelect={() => composer.setValues({ tools: { ...tools, [tool]: !isOn } })}
            />
          )
        })}
      </ChatInputList>
    </ChatInputListRoot>
  )
}
