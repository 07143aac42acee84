import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  IconArrowRight,
  IconBolt,
  IconCode,
  IconFolderPlus,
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
import type { PaletteCommand } from "./usePaletteCommands.ts"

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
  /** Without it, no row offers a new project. */
  readonly onNewProject?: () => void
}

/** Whether a command is called so, or has these keys. */
export const isCommandNamed = (
  { name, keywords }: Pick<PaletteCommand, "name" | "keywords">,
  search: string
): boolean => holdsWords(name, search.trim()) || scoreCommand(name, search, keywords) === 1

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
  onNewProject,
  ...actions
}: FoundCommandsProps) {
  const t = useTranslations("General.command_k")
  const newProject = useTranslations("Projects")("new")
  const isNamed = (command: Pick<PaletteCommand, "name" | "keywords">) =>
    isCommandNamed(command, search)
  const hasNewProject = isNamed({ name: newProject, keywords: [] })
  const takesAll = !isFoundElsewhere && !hasNewProject && !commands.some(isNamed)
  const scoreOf = ({ name, keywords }: PaletteCommand) => scoreCommand(name, search, keywords)
  // The list sorts rows that are there when a letter comes, and not those of a new page.
  const ranked = commands
    .filter((command) => takesAll || isNamed(command))
    .toSorted((left, right) => scoreOf(right) - scoreOf(left))
  return (
    <SivoCommandGroup heading={t("commands")}>
      <CommandRows commands={ranked} {...actions} />
      {onNewProject && (takesAll || hasNewProject) && <NewProjectRow onSelect={onNewProject} />}
    </SivoCommandGroup>
  )
}

/** All commands in their groups: where people go, what they do there, and how it all looks. */
export function CommandGroups({ commands, onSelectCommand, onNewProject }: CommandGroupsProps) {
  const t = useTranslations("Keybindings.categories")
  const { handWritten, own } = partitionByCategory(commands, ["chats", "modes", "settings"])
  const ordered = [...handWritten.modes, ...own, ...handWritten.settings]
  const groups = Map.groupBy(ordered, ({ category }) => category)
  return (
    <>
      <SivoCommandGroup heading={t("chats")}>
        <CommandRows commands={handWritten.chats} onSelectCommand={onSelectCommand} />
        {onNewProject && <NewProjectRow onSelect={onNewProject} />}
      </SivoCommandGroup>
      {[...groups].map(([category, commands]) => (
        <SivoCommandGroup key={category} heading={t(category)}>
          <CommandRows commands={commands} onSelectCommand={onSelectCommand} />
        </SivoCommandGroup>
      ))}
    </>
  )
}

function NewProjectRow({ onSelect }: { readonly onSelect: () => void }) {
  const name = useTranslations("Projects")("new")
  return (
    <SivoCommandItem value={name} onSelect={onSelect}>
      <SivoCommandItemLeadIcon icon={IconFolderPlus} />
      {name}
    </SivoCommandItem>
  )
}
