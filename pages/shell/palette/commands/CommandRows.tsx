/*
 * Draws the palette's commands and actions as rows, in two layouts. FoundCommands puts what a
 * search leaves into a single group, the best score first; CommandGroups spreads the list over one
 * group per category and takes no search. Both hand their commands to CommandRows and their
 * actions to ActionRows, so a row looks and runs alike in either. The rows keep no state: choosing
 * one calls the callback that came in with the props.
 */
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  IconArrowRight,
  IconBolt,
  IconCode,
  IconSliders,
  IconSquarePen,
  IconWindow,
  SivoCommandGroup,
  SivoCommandItem,
  SivoCommandItemLeadIcon,
  SivoDropdownMenuShortcut,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { scoreCommand } from "../rows/createCmdkFilter.ts"
import { holdsWords } from "../rows/rankEntitiesByTitle.ts"
import { partitionByCategory } from "./partitionByCategory.ts"
import type { PaletteAction } from "./usePaletteActions.ts"
import type { PaletteCommand } from "./usePaletteCommands.ts"

/**
 * The Record type covers the whole category union, so a new category does not compile until it has
 * an icon here.
 */
const icons: Readonly<Record<SivoKeybinding["category"], IconComponent>> = {
  actions: IconBolt,
  chats: IconSquarePen,
  modes: IconArrowRight,
  session: IconCode,
  settings: IconSliders,
  view: IconWindow
}

export interface CommandRowsProps {
  readonly commands: readonly PaletteCommand[]
  readonly onSelectCommand: (command: SivoKeybinding) => void
}

export const CommandRows = ({ commands, onSelectCommand }: CommandRowsProps) =>
  commands.map((command) => (
    <CommandRow key={command.id} command={command} onSelect={() => onSelectCommand(command)} />
  ))

interface CommandRowProps {
  readonly command: PaletteCommand
  readonly onSelect: () => void
}

function CommandRow({ command, onSelect }: CommandRowProps) {
  // A null label means there are no keys to show, and the row then goes without a shortcut.
  const { primary } = useSivoKeybindingLabel(command)
  return (
    <SivoCommandItem value={command.name} keywords={[...command.keywords]} onSelect={onSelect}>
      <SivoCommandItemLeadIcon icon={icons[command.category]} />
      <span className="min-w-0 truncate">{command.name}</span>
      {primary !== null && <SivoDropdownMenuShortcut>{primary}</SivoDropdownMenuShortcut>}
    </SivoCommandItem>
  )
}

export interface CommandGroupsProps extends CommandRowsProps {
  readonly actions: readonly PaletteAction[]
}

/**
 * Keywords are optional so that actions, which have none, pass the same test as commands.
 */
type NamedCommand = Pick<PaletteCommand, "name"> & Partial<Pick<PaletteCommand, "keywords">>

/** Whether a command is called so, or has these keys. */
export const isCommandNamed = ({ name, keywords = [] }: NamedCommand, search: string): boolean =>
  holdsWords(name, search.trim()) || scoreCommand(name, search, keywords) === 1

export interface FoundCommandsProps extends CommandGroupsProps {
  readonly search?: string
  /** Something else is called so: letters that only happen to stand there don't count. */
  readonly isFoundElsewhere?: boolean
}

/** The commands that a search leaves, the best first. */
export function FoundCommands({
  commands,
  search = "",
  isFoundElsewhere = false,
  actions,
  onSelectCommand
}: FoundCommandsProps) {
  const t = useTranslations("General.command_k")
  const isNamed = (command: NamedCommand) => isCommandNamed(command, search)
  // One command or action that is really named by the search, or a hit elsewhere, turns loose
  // matches off for both lists. If nothing is named, each row passes here, even one that scores 0,
  // and the scores merely set the order.
  const takesAll = !isFoundElsewhere && ![...commands, ...actions].some(isNamed)
  // Sorted from high to low on a copy, so the prop stays as it was. Equal scores keep the order in
  // which the commands came.
  const scoreOf = ({ name, keywords }: PaletteCommand) => scoreCommand(name, search, keywords)
  // The list sorts rows that are there when a letter comes, and not those of a new page.
  const ranked = commands
    .filter((command) => takesAll || isNamed(command))
    .toSorted((left, right) => scoreOf(right) - scoreOf(left))
  return (
    <SivoCommandGroup heading={t("commands")}>
      <CommandRows commands={ranked} onSelectCommand={onSelectCommand} />
      <ActionRows actions={actions.filter((action) => takesAll || isNamed(action))} />
    </SivoCommandGroup>
  )
}

/** All commands in their groups: where people go, what they do there, and how it all looks. */
export function CommandGroups({ commands, onSelectCommand, actions }: CommandGroupsProps) {
  const t = useTranslations("Keybindings.categories")
  // These three are placed by hand below; a command of another category lands in `own`.
  const { handWritten, own } = partitionByCategory(commands, ["chats", "modes", "settings"])
  // Map.groupBy keeps keys in the order it first meets them, so this line sets the order of the
  // groups: modes, then the rest, then settings. A category without commands gets no heading.
  // Chats stay out because their group also holds the actions.
  const ordered = [...handWritten.modes, ...own, ...handWritten.settings]
  const groups = Map.groupBy(ordered, ({ category }) => category)
  return (
    <>
      <SivoCommandGroup heading={t("chats")}>
        <CommandRows commands={handWritten.chats} onSelectCommand={onSelectCommand} />
        <ActionRows actions={actions} />
      </SivoCommandGroup>
      {[...groups].map(([category, commands]) => (
        <SivoCommandGroup key={category} heading={t(category)}>
          <CommandRows commands={commands} onSelectCommand={onSelectCommand} />
        </SivoCommandGroup>
      ))}
    </>
  )
}

/**
 * An action has no id, so its name is both key and value: two actions in one list must not share a
 * name.
 */
const ActionRows = ({ actions }: { readonly actions: readonly PaletteAction[] }) =>
  actions.map(({ name, icon, onSelect }) => (
    <SivoCommandItem key={name} value={name} onSelect={onSelect}>
      <SivoCommandItemLeadIcon icon={icon} />
      {name}
    </SivoCommandItem>
  ))
