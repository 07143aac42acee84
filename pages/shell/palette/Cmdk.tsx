import { useEffect, useMemo, useRef, useState, type KeyboardEvent } from "react"
import { flushSync } from "react-dom"
import { paletteBoundary, paletteCommands } from "#shared/desktop/keybindings/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import {
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandInput,
  SivoCommandList,
  SivoDialog,
  SivoDialogContent,
  SivoDropdownMenuShortcut
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  SivoKeybindingBoundary,
  useSivoFindActiveKeybindings,
  useSivoHandleKeybinding,
  useSivoKeybindingLabel
} from "../../base/keybindings/index.ts"
import { track } from "../../base/telemetry/index.ts"
import { getAgentPath } from "../../places/agents/index.ts"
import { useAppSetting, useOmnibarFlag, useSession } from "../../service/account/index.ts"
import {
  getProductChatRouteWithSearchParams,
  newCodeProjectHref,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../service/navigation/index.ts"
import { useStartChatProductType } from "../../service/product-surfaces/index.ts"
import { AllAgents, useEditableAgent } from "./agents/AgentRows.tsx"
import { CmdkChats } from "./chats/CmdkChats.tsx"
import { MAX_SEARCH_LENGTH } from "./chats/useChatSearch.ts"
import { CmdkProjectCreateDialog } from "./commands/CmdkProjectCreateDialog.tsx"
import { CmdkSession, isFocusedSessionCommand } from "./commands/CmdkSession.tsx"
import { CommandGroups, FoundCommands } from "./commands/CommandRows.tsx"
import {
  ActiveCommandsContext,
  selectPaletteCommands,
  usePaletteCommands
} from "./commands/usePaletteCommands.ts"
import { FoundEverywhere } from "./FoundEverywhere.tsx"
import { CmdkHelp } from "./input/CmdkHelp.tsx"
import { CMDK_SCOPES, parseHomeInput, type CmdkScope } from "./input/parseHomeInput.ts"
import { commandPaletteState } from "./paletteState.ts"
import { CmdkRecentGroup } from "./recents/CmdkRecentGroup.tsx"
import { useCmdkRecents, useRecordPaletteRuns } from "./recents/cmdkRecents.ts"
import { CmdkFooter } from "./rows/CmdkFooter.tsx"
import { createCmdkFilter } from "./rows/createCmdkFilter.ts"
import type { PaletteSource } from "./rows/sources.ts"
import { AllSessions } from "./sessions/SessionRows.tsx"
import { useCmdkActiveSurface } from "./useCmdkActiveSurface.ts"

export interface CmdkProps {
  readonly open: boolean
  /** Another number for each opening: all of them begin anew. */
  readonly opening: number
}

/** The field that runs commands and finds everything. */
export function Cmdk({ open, opening }: CmdkProps) {
  const t = useTranslations("General.command_k")
  const hasChosen = useRef(false)
  const content = useRef<HTMLDivElement>(null)
  /** While it fades out it is still there, and takes no focus of its own when it opens again. */
  const isThere = useRef(false)
  useEffect(() => {
    if (!open || !isThere.current) return
    hasChosen.current = false
    content.current?.querySelector("input")?.focus()
  }, [open])
  const [newProject, setNewProject] = useState<ProductType | null>(null)
  useRecordPaletteRuns(true)
  return (
    <>
      <SivoDialog open={open} onOpenChange={commandPaletteState.setOpen}>
        <SivoDialogContent
          ref={content}
          size="palette"
          aria-label={t("label")}
          aria-describedby={undefined}
          onOpenAutoFocus={() => {
            isThere.current = true
            hasChosen.current = false
          }}
          onCloseAutoFocus={(event) => {
            isThere.current = false
            // What was chosen has the focus by now.
            if (hasChosen.current) event.preventDefault()
          }}
        >
          <SivoKeybindingBoundary
            boundary={paletteBoundary}
            className="contents"
            onMouseDown={(event) => {
              // Rows that lead on inside the palette leave the focus in the field.
              if (!(event.target instanceof HTMLInputElement)) event.preventDefault()
            }}
          >
            <OpenPalette
              key={opening}
              onChoose={() => (hasChosen.current = true)}
              onNewProject={setNewProject}
            />
          </SivoKeybindingBoundary>
        </SivoDialogContent>
      </SivoDialog>
      {newProject && (
        <CmdkProjectCreateDialog productType={newProject} onClose={() => setNewProject(null)} />
      )}
    </>
  )
}

type Page = "home" | "help" | CmdkScope

const sourcesOfPage: Readonly<Record<Page, readonly PaletteSource[]>> = {
  home: ["commands", "sessions", "chats", "agents"],
  help: [],
  commands: ["commands"],
  session: ["commands"],
  sessions: ["sessions"],
  chats: ["chats"],
  agents: ["agents"]
}

interface PaletteProps {
  /** Asks for a project's name, once the palette is closed. */
  readonly onNewProject: (productType: ProductType) => void
}

interface OpenPaletteProps extends PaletteProps {
  readonly onChoose: () => void
}

function OpenPalette({ onChoose, onNewProject }: OpenPaletteProps) {
  const { focusedBefore, active } = useStart()
  const close = (): void => {
    onChoose()
    // The focus has to leave first: what opens now takes it, and commands run where it is.
    flushSync(() => commandPaletteState.setOpen(false))
    if (focusedBefore instanceof HTMLElement) focusedBefore.focus({ preventScroll: true })
  }
  return (
    <ActiveCommandsContext value={active}>
      <Palette close={close} onNewProject={onNewProject} />
    </ActiveCommandsContext>
  )
}

function Palette({ close, onNewProject }: PaletteProps & { readonly close: () => void }) {
  const t = useTranslations("General.command_k")
  const hasOmnibar = useOmnibarFlag()
  const { value: canUseCode } = useAppSetting("codeTabEnabled")
  const surface = useCmdkActiveSurface(PRODUCT_TYPES.WORK)
  const productType = useStartChatProductType() ?? PRODUCT_TYPES.WORK
  const { push } = useAppNavigationActions()
  const readLocation = useAppNavigationLocationGetter()
  const { commands, onSelectCommand } = usePaletteCommands(close)

  const [search, setSearch] = useState("")
  const [pages, setPages] = useState<readonly Page[]>(["home"])
  const { selected, setSelected, list } = useSelectedRow()
  const [searchBeforeSeeAll, setSearchBeforeSeeAll] = useState<string>()
  const page = pages.at(-1) ?? "home"
  const hasSession = commands.some(isFocusedSessionCommand)
  const scopes = CMDK_SCOPES.filter(
    (scope) => (scope !== "sessions" || canUseCode) && (scope !== "session" || hasSession)
  )

  const showPages = (next: readonly Page[]): void => {
    setPages(next)
    setSelected("")
  }
  const open = (href: string): void => {
    close()
    push(href)
  }

  const createProject = (): void => {
    // Projects of code are others.
    if (surface === "code") open(newCodeProjectHref(readLocation()))
    else {
      close()
      onNewProject(productType)
    }
  }

  const enterScope = (scope: CmdkScope, scopeSearch: string): void => {
    showPages([...pages, scope])
    setSearch(scopeSearch)
  }
  const chatWith = (agent: string): void =>
    open(getProductChatRouteWithSearchParams(productType, { agent }))
  const seeAll = (scope: CmdkScope): void => {
    setSearchBeforeSeeAll(search)
    enterScope(scope, search)
  }
  const handleSearchChange = (input: string): void => {
    const parsed = hasOmnibar && page === "home" ? parseHomeInput(input) : undefined
    if (parsed?.type === "help") showPages([...pages, "help"])
    else if (parsed?.type === "scope" && scopes.includes(parsed.scope)) {
      enterScope(parsed.scope, parsed.search)
    } else setSearch(input)
  }
  const goBack = (event: KeyboardEvent): void => {
    if (event.key !== "Backspace" || event.nativeEvent.isComposing) return
    if (page === "home" || (search !== "" && page !== "help")) return
    event.preventDefault()
    showPages(pages.slice(0, -1))
    setSearch(searchBeforeSeeAll ?? "")
    setSearchBeforeSeeAll(undefined)
  }

  useSivoHandleKeybinding({
    keybinding: paletteCommands.searchCommands,
    enabled: page !== "commands",
    handler: () => enterScope("commands", search)
  })
  useSivoHandleKeybinding({
    keybinding: paletteCommands.searchSessions,
    enabled: canUseCode && page !== "sessions",
    handler: () => enterScope("sessions", search)
  })

  const editableAgent = useEditableAgent(selected)
  const editKeys = useSivoKeybindingLabel(paletteCommands.editSelectedItem).primary
  useSivoHandleKeybinding({
    keybinding: paletteCommands.editSelectedItem,
    enabled: editableAgent !== undefined,
    handler: () => editableAgent && open(getAgentPath(editableAgent.id))
  })

  const isEmpty = search.trim() === ""
  const recentIds = useCmdkRecents()
  const hasRecentGroup = page === "home" && isEmpty
  const listed = hasRecentGroup ? commands.filter(({ id }) => !recentIds.includes(id)) : commands
  const hasEverything = page === "home" && !isEmpty && hasOmnibar
  const Commands = isEmpty ? CommandGroups : FoundCommands
  const filter = useMemo(() => createCmdkFilter(sourcesOfPage[page]), [page])
  return (
    <SivoCommand
      ref={list}
      size="lg"
      label={t("label")}
      loop
      value={selected}
      onValueChange={setSelected}
      filter={filter}
      // The service has searched, in more than titles.
      shouldFilter={page !== "chats" && page !== "help"}
    >
      <SivoCommandInput
        // An empty field would stand as English does.
        {...(search !== "" && { dir: "auto" })}
        maxLength={MAX_SEARCH_LENGTH}
        value={search}
        placeholder={page === "home" || page === "help" ? t("placeholder") : t(`search_in.${page}`)}
        onValueChange={handleSearchChange}
        onKeyDown={goBack}
      >
        <SivoDropdownMenuShortcut>Esc</SivoDropdownMenuShortcut>
      </SivoCommandInput>
      {page === "chats" && <CmdkChats search={search} close={close} productType={productType} />}
      {page === "session" && <CmdkSession key={String(isEmpty)} close={close} />}
      {page !== "chats" && page !== "session" && (
        // Filtering moves rows. A list without a search begins in its own order.
        <SivoCommandList
          key={`${page} ${isEmpty}`}
          // Nobody knows yet that there is nothing.
          className="has-[[data-searching]]:[&_[cmdk-empty]]:hidden"
        >
          {page === "help" && <CmdkHelp scopes={scopes} search={search} onSelect={enterScope} />}
          {hasRecentGroup && (
            <CmdkRecentGroup
              commands={commands}
              isCodeSurface={surface === "code"}
              onSelectCommand={onSelectCommand}
              close={close}
            />
          )}
          {(page === "home" || page === "commands") && !hasEverything && (
            <Commands
              search={search}
              commands={listed}
              onSelectCommand={onSelectCommand}
              onNewProject={createProject}
            />
          )}
          {hasEverything && (
            <FoundEverywhere
              search={search}
              productType={productType}
              hasSessions={canUseCode}
              commands={listed}
              onSelectCommand={onSelectCommand}
              onNewProject={createProject}
              onChoose={chatWith}
              onOpen={open}
              close={close}
              onSeeAll={seeAll}
            />
          )}
          {page === "sessions" && <AllSessions search={search} onOpen={open} />}
          {page === "agents" && <AllAgents search={search} onChoose={chatWith} onOpen={open} />}
          <SivoCommandEmpty>
            {isEmpty ? t("no_sessions") : t("nothing_found", { search: search.trim() })}
          </SivoCommandEmpty>
        </SivoCommandList>
      )}
      <CmdkFooter>
        {t("hints.choose")}
        {t("hints.open")}
        {editableAgent && editKeys && t("hints.edit", { keys: editKeys })}
        {page !== "home" && t("hints.back")}
        {page === "home" && hasOmnibar && t("hints.help")}
      </CmdkFooter>
    </SivoCommand>
  )
}

/** The row that Enter chooses, by its value. There is one as soon as there are rows. */
function useSelectedRow() {
  const [selected, setSelected] = useState("")
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // The list itself chooses when the search changes. Rows that come later would wait for a key.
    const observer = new MutationObserver(() => {
      if (list.current?.querySelector("[cmdk-item][aria-selected=true]")) return
      const first = list.current?.querySelector("[cmdk-item]:not([aria-disabled=true])")
      setSelected(first?.getAttribute("data-value") ?? "")
    })
    if (list.current) observer.observe(list.current, { childList: true, subtree: true })
    return () => observer.disconnect()
  }, [])
  return { selected, setSelected, list }
}

/** Where the focus was, and what can be done from there. */
function useStart() {
  const findActiveKeybindings = useSivoFindActiveKeybindings()
  const isSignedIn = useSession() !== null
  // While it is drawn for the first time, the dialog has not taken the focus yet.
  const [start] = useState(() => {
    const focusedBefore = document.activeElement
    return { focusedBefore, active: findActiveKeybindings(focusedBefore) }
  })
  const commandCount = selectPaletteCommands(start.active).length
  useEffect(() => {
    if (isSignedIn) track(TrackingEventName.CMDK_OPEN, { command_count: commandCount })
  }, [isSignedIn, commandCount])
  return start
}
