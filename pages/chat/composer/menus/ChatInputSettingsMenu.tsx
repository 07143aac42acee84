/*
 * Builds a dropdown menu from the composer's settings and writes most choices back into the
 * composer's form. A hook works out which submenus are shown at this place and fills them with the
 * items of their type. With none the menu renders nothing, with one its content stands directly in
 * the menu, and with more each gets a submenu of its own. The tool, agent and connector choices
 * read the form through useWatch and write through composer.setValues, so they keep no copy of the
 * state. Choosing a skill or a piece of knowledge sets no such value: it puts a chip in through
 * the composer.
 */
import { useState, type ReactNode } from "react"
import { useFormContext, useWatch } from "react-hook-form"
import type { ChatRecord, ProductType } from "#shared/chat/index.ts"
import {
  IconBookBookmark,
  IconBot,
  type IconComponent,
  IconGridPlus,
  IconPlug,
  IconSparkle,
  IconWrench,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger,
  SivoDropdownMenuTrigger
} from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { useChatComposer, useChatInputSurroundings } from "../form/ChatInputContext.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { isSettingSuppressed, isSettingWrite } from "../settings/ChatInputSettings.ts"
import type { SlashCommandSource } from "./getSlashCommandSourceAccess.ts"
import type { SlashCommandItem, SlashCommandItemOf } from "./SlashCommandItem.ts"
import { toSlashNodeAttrs } from "./toSlashNodeAttrs.ts"
import { useGetChatToolLabel } from "./useGetChatToolLabel.ts"
import { useSlashCommandAccess } from "./useSlashCommandAccess.ts"
import { useSlashCommandItems } from "./useSlashCommandItems.ts"

export interface ChatInputSettingsMenuProps {
  readonly productType: ProductType
  readonly chatVisibility: ChatRecord["visibility"]
}

/** In the bar: what the assistant may use, and what the message can name. */
export function ChatInputSettingsMenu(props: ChatInputSettingsMenuProps) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const composer = useChatComposer()
  // Turns true at the first opening and is not set back, so the items stay wanted after the menu
  // closes and are there when it opens again.
  const [isWanted, setIsWanted] = useState(false)
  const submenus = useSubmenus(props, isWanted)
  const [first, ...others] = submenus
  // The hooks stand above this return, so their order holds when settings change and the first
  // submenu appears or the last one goes.
  if (!first) return null
  return (
    <SivoDropdownMenu onOpenChange={(isOpen) => isOpen && setIsWanted(true)}>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" mode="icon-only" icon={IconGridPlus} aria-label={t("name")} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent onCloseAutoFocus={composer.takeFocusBack}>
        {others.length === 0
          ? first.content
          : submenus.map(({ name, icon, content }) => (
              <SivoDropdownMenuSub key={name}>
                <SivoDropdownMenuSubTrigger icon={icon}>{t(name)}</SivoDropdownMenuSubTrigger>
                <SivoDropdownMenuSubContent>{content}</SivoDropdownMenuSubContent>
              </SivoDropdownMenuSub>
            ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/**
 * The name is also the React key and the translation key of the submenu's label, so a new name
 * needs a text under settings_menu.
 */
interface Submenu {
  readonly name: "tools" | "agents" | "connectors" | "skills" | "knowledge"
  readonly icon: IconComponent
  readonly content: ReactNode
}

/** Those that the composer shows at its place. */
function useSubmenus(place: ChatInputSettingsMenuProps, isWanted: boolean): readonly Submenu[] {
  const { tools } = useChatInputSurroundings().settings
  const access = useSlashCommandAccess(place)
  const { items } = useSlashCommandItems({ access, tools, isWanted })
  // Tools need more than the other submenus: the setting as a whole must be writable and must list
  // at least one tool. A single tool in that list can still be locked by its own access.
  const hasTools = isSettingWrite(tools) && Object.keys(tools.details).length > 0
  // Only a suppressed source is hidden. One that can be seen but not changed keeps its submenu,
  // and the rows inside decide whether they are disabled.
  const isShown = (source: SlashCommandSource) => !isSettingSuppressed({ access: access[source] })
  const submenus: (Submenu & { readonly isShown: boolean })[] = [
    { name: "tools", icon: IconWrench, isShown: hasTools, content: <ToolSwitches /> },
    {
      name: "agents",
      icon: IconBot,
      isShown: isShown("agent"),
      content: <AgentChoice agents={items.filter((item) => item.type === "agent")} />
    },
    {
      name: "connectors",
      icon: IconPlug,
      isShown: isShown("connector"),
      content: <ConnectorSwitches connectors={items.filter((item) => item.type === "connector")} />
    },
    {
      name: "skills",
      icon: IconSparkle,
      isShown: isShown("skill"),
      content: <Mentions items={items.filter((item) => item.type === "skill")} />
    },
    {
      name: "knowledge",
      icon: IconBookBookmark,
      isShown: isShown("knowledge"),
      content: <Mentions items={items.filter((item) => item.type === "knowledge")} />
    }
  ]
  // Filtering keeps the order of the array above, which is therefore the order in the menu. The
  // contents are only elements so far: a component such as AgentChoice runs once its element is
  // rendered.
  return submenus.filter((submenu) => submenu.isShown)
}

/**
 * Stands in for an empty list, so that a submenu that is shown does not open onto a blank panel.
 * It is disabled because there is nothing to choose.
 */
function Nothing() {
  const t = useTranslations("Chat.chat_input.settings_menu")
  return <SivoDropdownMenuItem disabled>{t("nothing")}</SivoDropdownMenuItem>
}

/** A menu of switches stays open: one press seldom is all. */
const stayOpen = (event: Event): void => event.preventDefault()

/**
 * A tool's own choice in the form comes before the default from its access. With a stored false
 * and an access that is not suppressed, false ?? true gives false, so the tool stays off; || would
 * turn it on again. A tool without an entry follows its access. Writing spreads the present
 * choices first, so that switching one tool keeps the others.
 */
function ToolSwitches() {
  const getLabel = useGetChatToolLabel()
  const { details } = useChatInputSurroundings().settings.tools
  const composer = useChatComposer()
  const { control } = useFormContext<ChatInputRecord>()
  const tools = useWatch({ control, name: "tools" })
  return Object.entries(details).map(([tool, access]) => (
    <SivoDropdownMenuCheckboxItem
      key={tool}
      checked={tools[tool] ?? !isSettingSuppressed({ access })}
      disabled={!isSettingWrite({ access })}
      onSelect={stayOpen}
      onCheckedChange={(isOn) => composer.setValues({ tools: { ...tools, [tool]: isOn } })}
    >
      {getLabel(tool)}
    </SivoDropdownMenuCheckboxItem>
  ))
}

/**
 * Radio values are strings, so the form's null needs a value of its own here. It must differ from
 * every agent's id, or choosing that agent would clear the field.
 */
const noAgent = ""

function AgentChoice({ agents }: { readonly agents: readonly SlashCommandItemOf<"agent">[] }) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const composer = useChatComposer()
  const { control } = useFormContext<ChatInputRecord>()
  const agent = useWatch({ control, name: "agent" })
  // The way back from the radio value to the form: noAgent becomes null, and another id is wrapped
  // in the object that the agent field holds.
  const choose = (id: string) =>
    composer.setValues({ agent: id === noAgent ? null : { is: "wendle-agent", id } })
  if (agents.length === 0) return <Nothing />
  return (
    <SivoDropdownMenuRadioGroup value={agent?.id ?? noAgent} onValueChange={choose}>
      <SivoDropdownMenuRadioItem value={noAgent}>{t("no_agent")}</SivoDropdownMenuRadioItem>
      {agents.map(({ id, name, description }) => (
        <SivoDropdownMenuRadioItem key={id} value={id} description={description}>
          {name}
        </SivoDropdownMenuRadioItem>
      ))}
    </SivoDropdownMenuRadioGroup>
  )
}

/** Where the assistant picks its connectors itself, they are there to be seen. */
function ConnectorSwitches({
  connectors
}: {
  readonly connectors: readonly SlashCommandItemOf<"connector">[]
}) {
  // Where this is false, each listed connector is shown as on and disabled, whatever the form
  // holds.
  const isChangeable = isSettingWrite(useChatInputSurroundings().settings.connectors)
  const composer = useChatComposer()
  const { control } = useFormContext<ChatInputRecord>()
  const chosen = useWatch({ control, name: "connectors" })
  if (connectors.length === 0) return <Nothing />
  return connectors.map(({ id, name, data: { iconUrl } }) => {
    // The chosen connectors without this one serve both the check and the write. With a and b
    // chosen, the row of a gets [b]: 1 < 2, so it is on. Switching it off writes [b], switching it
    // on writes [b, a], and a never stands there twice.
    const others = chosen.filter((connector) => connector.id !== id)
    // The key iconUrl is left out when there is no icon, instead of being stored as undefined.
    const connector = { id, name, ...(iconUrl && { iconUrl }) }
    return (
      <SivoDropdownMenuCheckboxItem
        key={id}
        checked={!isChangeable || others.length < chosen.length}
        disabled={!isChangeable}
        onSelect={stayOpen}
        onCheckedChange={(isOn) =>
          composer.setValues({ connectors: isOn ? [...others, connector] : others })
        }
      >
        {name}
      </SivoDropdownMenuCheckboxItem>
    )
  })
}

/**
 * These rows are actions, not switches: they show no checked state, and they do not pass stayOpen,
 * so the menu may close after a choice.
 */
function Mentions({ items }: { readonly items: readonly SlashCommandItem[] }) {
  const composer = useChatComposer()
  if (items.length === 0) return <Nothing />
  return items.map((item) => (
    <SivoDropdownMenuItem
      key={item.id}
      description={item.description}
      onSelect={() => {
        // Not every item yields attributes for a chip. Without them the press inserts nothing.
        const attrs = toSlashNodeAttrs(item)
        if (attrs) composer.insertChip(attrs)
      }}
    >
      {item.name}
    </SivoDropdownMenuItem>
  ))
}
