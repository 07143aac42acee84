/*
 * Lists the composer's tools as entries that switch on and off. Names and access come from the
 * settings, while the selection lives in the integrations context, so a toggle shows up here
 * through that context.
 */
import { useIntegrationsContext } from "../../chips/chipContexts.ts"
import { useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import { isSettingWrite } from "../../settings/ChatInputSettings.ts"
import { ChatInputLargeListItem } from "../list/ChatInputLargeListItem.tsx"
import { ChatInputList, ChatInputListRoot } from "../list/ChatInputList.tsx"
import { useGetChatToolLabel } from "../useGetChatToolLabel.ts"

export function ToolsSubmenu() {
  const getLabel = useGetChatToolLabel()
  // Each tool has its own access, so one can be disabled while its neighbours can still be
  // toggled.
  const { details } = useChatInputSurroundings().settings.tools
  const { selectedFeatures, toggleFeature } = useIntegrationsContext()
  return (
    <ChatInputListRoot>
      <ChatInputList>
        {Object.entries(details).map(([tool, access]) => (
          <ChatInputLargeListItem
            key={tool}
            isCompact
            name={getLabel(tool)}
            isSelected={selectedFeatures.includes(tool)}
            isDisabled={!isSettingWrite({ access })}
            // The menu stays open: one press seldom is all.
            onSelect={() => toggleFeature(tool)}
          />
        ))}
      </ChatInputList>
    </ChatInputListRoot>
  )
}
