/*
 * Lists the connectors with a search and lets the user switch each on or off for the message. The
 * items and their read state come from the source in the props, the chosen ones from the form, and
 * a press goes through composer.setValues back into the form, which renders the rows anew.
 */
import { useFormContext, useWatch } from "react-hook-form"
import { useChatComposer, useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import type { ChatInputRecord } from "../../input-data/ChatInputRecord.ts"
import { isSettingWrite } from "../../settings/ChatInputSettings.ts"
import { ChatInputLargeListItem } from "../list/ChatInputLargeListItem.tsx"
import { ChatInputList } from "../list/ChatInputList.tsx"
import { ListPages } from "../list/ListPages.tsx"
import { SlashCommandItemIcon } from "../SlashCommandItemIcon.tsx"
import { SearchedList } from "./SearchedList.tsx"
import type { ListSubmenuProps } from "./SubmenuContent.tsx"

/** Where the assistant picks its connectors itself, they are there to be seen. */
export function ConnectorsSubmenu({ source, hasAutoFocus }: ListSubmenuProps) {
  // Without write access each row is selected and disabled, whatever the form holds.
  const isChangeable = isSettingWrite(useChatInputSurroundings().settings.connectors)
  const composer = useChatComposer()
  const { control } = useFormContext<ChatInputRecord>()
  // Watched rather than read once, so the rows also follow a change made to the field elsewhere.
  const chosen = useWatch({ control, name: "connectors" })
  return (
    <SearchedList
      items={source.items.filter((item) => item.type === "connector")}
      read={source.reads.connector}
      hasAutoFocus={hasAutoFocus}
      hasCompactIcons
    >
      {(connectors) => (
        <ChatInputList>
          <ListPages items={connectors} getKey={({ id }) => id}>
            {(item) => {
              const { id, name } = item
              const { iconUrl } = item.data
              // Compared by id, since the form holds objects built at the press and not the items
              // of the list. With a and b chosen, the row of b gets [a], and 1 < 2 makes it on; a
              // press then writes [a]. For c nothing is removed, 2 < 2 is false, and a press
              // writes [a, b, c].
              const others = chosen.filter((connector) => connector.id !== id)
              const isOn = others.length < chosen.length
              const connector = { id, name, ...(iconUrl && { iconUrl }) }
              return (
                <ChatInputLargeListItem
                  isCompact
                  icon={<SlashCommandItemIcon item={item} />}
                  name={name}
                  isSelected={!isChangeable || isOn}
                  isDisabled={!isChangeable}
                  // The menu stays open: one press seldom is all.
                  onSelect={() =>
                    composer.setValues({ connectors: isOn ? others : [...others, connector] })
                  }
                />
              )
            }}
          </ListPages>
        </ChatInputList>
      )}
    </SearchedList>
  )
}
