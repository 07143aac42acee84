/*
 * Draws the palette as a dialog around one list of rows. `Cmdk` keeps what has to outlast an
 * opening: the dialog, its focus flags and the question for a new project's name. Inside,
 * `OpenPalette` is keyed by the opening, so it starts anew, notes where the focus was and passes
 * on the commands active there. `Palette` then draws its groups by the page and the search.
 * Whatever leads out of the palette has to call `close` first, which gives the focus back before
 * something else takes it.
 */
import { useEffect, useMemo, useRef, useState } from "react"
import { flushSync } from "react-dom"
import { paletteBoundary, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/kinds.ts"
import {
  SivoCommand,
  SivoCommandInput,
  SivoDialog,
  SivoDialogContent,
  SivoDropdownMenuShortcut
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  SivoKeybindingBoundary,
  useSivoFindActiveKeybindings,
  useSivoHandleKeybinding,
  useKeyNames
} from "../../base/keybindings/index.ts"
import { track } from "../../base/telemetry/index.ts"
import { useAccess, useOmnibarFlag, useSession } from "../../service/account/index.ts"
import {
  newCodeProjectHref,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../service/navigation/index.ts"
import { useStartChatProductType } from "../../service/product-surfaces/index.ts"
import { MAX_SEARCH_LENGTH } from "./chats/useChatSearch.ts"
import { CmdkProjectCreateDialog } from "./commands/CmdkProjectCreateDialog.tsx"
import { CmdkSession, isFocusedSessionCommand } from "./commands/CmdkSession.tsx"
import { CommandGroups, FoundCommands } from "./commands/CommandRows.tsx"
import { usePaletteActions } from "./commands/usePaletteActions.ts"
import {
  ActiveCommandsContext,
  selectPaletteCommands,
  usePaletteCommands
} from "./commands/usePaletteCommands.ts"
import { FoundEverywhere } from "./FoundEverywhere.tsx"
import { CmdkHelp } from "./input/CmdkHelp.tsx"
import { commandPaletteState } from "./paletteState.ts"
import { CmdkRecentGroup } from "./recents/CmdkRecentGroup.tsx"
import { useCmdkRecents, useRecordPaletteRuns } from "./recents/cmdkRecents.ts"
import { CmdkFooter, CmdkHint } from "./rows/CmdkFooter.tsx"
import { CmdkList } from "./rows/CmdkList.tsx"
import { createCmdkFilter } from "./rows/createCmdkFilter.ts"
import { listScopes, listSources, type Source } from "./sources.ts"
import { useCmdkActiveSurface } from "./useCmdkActiveSurface.ts"
import { usePalettePages, type Page } from "./usePalettePages.ts"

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
  // Does for an opening during the fade what `onOpenAutoFocus` does otherwise. The new `opening`
  // key has replaced the field by the time this runs, so the query finds the new one.
  useEffect(() => {
    if (!open || !isThere.current) return
    hasChosen.current = false
    content.current?.querySelector("input")?.focus()
  }, [open])
  // Kept out here because `Palette` is gone once the dialog has closed, while the question for the
  // name has yet to be shown.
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
            // From here until `onCloseAutoFocus` the content counts as present, the time of fading
            // out included. The flag is cleared for a palette that is later closed without a
            // choice, so that the dialog may place the focus itself.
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
    // Has to come before closing: `onCloseAutoFocus` reads this flag, and if it were still false
    // the dialog would move the focus away from what was just opened.
    onChoose()
    // The focus has to leave first: what opens now takes it, and commands run where it is.
    flushSync(() => commandPaletteState.setOpen(false))
    // Nothing is focused when there was no element, or one that is not an HTML element. The page
    // behind keeps its scroll position.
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
  const nameKeys = useKeyNames()
  const hasOmnibar = useOmnibarFlag()
  const sources = listSources(useAccess())
  const surface = useCmdkActiveSurface(PRODUCT_TYPES.WORK)
  const productType = useStartChatProductType() ?? PRODUCT_TYPES.WORK
  const { push } = useAppNavigationActions()
  const readLocation = useAppNavigationLocationGetter()
  const { commands, onSelectCommand } = usePaletteCommands(close)

  const { selected, setSelected, list } = useSelectedRow()
  // The scope for session commands depends on whether at least one focused session command is
  // active, so the scopes can differ from one opening to the next.
  const scopes = listScopes(sources, commands.some(isFocusedSessionCommand))
  const { page, search, enterScope, seeAll, changeSearch, goBack } = usePalettePages({
    scopes,
    readsPrefixes: hasOmnibar,
    // A value chosen on the page before may not exist on the next. Emptied, it lets the observer
    // in `useSelectedRow` take the first row that appears.
    onTurn: () => setSelected("")
  })
  // Undefined on pages that belong to no source, such as home; these are drawn from the groups
  // further down.
  const source = sources.find(({ name }) => name === page)

  // Closing comes first, so the focus is back where it was before the navigation, and the page
  // that opens can take it from there.
  const open = (href: string): void => {
    close()
    push(href)
  }

  const actions = usePaletteActions({
    close,
    onNewProject: () => {
      // Projects of code are others.
      if (surface === "code") open(newCodeProjectHref(readLocation()))
      else {
        // `close` draws the closed palette before it returns, so the dialog for the name does not
        // open on top of it.
        close()
        onNewProject(productType)
      }
    }
  })

  // Spaces alone count as empty: the field shows them, but the page stays as it is before typing.
  const isEmpty = search.trim() === ""
  const recentIds = useCmdkRecents()
  const hasRecentGroup = page === "home" && isEmpty
  // With commands a, b, c and b among the recent ones, a and c are left here. The recent group
  // gets the full list, as it has to find b in it.
  const listed = hasRecentGroup ? commands.filter(({ id }) => !recentIds.includes(id)) : commands
  // Without the omnibar flag a search from home goes through the commands alone, drawn by
  // `FoundCommands`.
  const hasEverything = page === "home" && !isEmpty && hasOmnibar
  const Commands = isEmpty ? CommandGroups : FoundCommands
  const filter = useMemo(() => createCmdkFilter(rowsOfPage(page, sources)), [page, sources])
  // The list's own filter is off on the help page and for sources that are ranked already;
  // filtering those again could hide or reorder their rows. The session page is mounted anew when
  // the search becomes empty or stops being so, and the list when the page changes. The key of a
  // scope is handled here unless its page is already shown, and takes the typed search along.
  return (
    <SivoCommand
      ref={list}
      size="lg"
      label={t("label")}
      loop
      value={selected}
      onValueChange={setSelected}
      filter={filter}
      shouldFilter={!source?.isRanked && page !== "help"}
    >
      <SivoCommandInput
        // An empty field would stand as English does.
        {...(search !== "" && { dir: "auto" })}
        maxLength={MAX_SEARCH_LENGTH}
        value={search}
        placeholder={page === "home" || page === "help" ? t("placeholder") : t(`search_in.${page}`)}
        onValueChange={changeSearch}
        onKeyDown={goBack}
      >
        <SivoDropdownMenuShortcut>{nameKeys("Esc")}</SivoDropdownMenuShortcut>
      </SivoCommandInput>
      {source && <source.Page search={search} productType={productType} onOpen={open} />}
      {page === "session" && <CmdkSession key={String(isEmpty)} close={close} />}
      {(page === "home" || page === "help" || page === "commands") && (
        <CmdkList key={page} search={search}>
          {page === "help" && <CmdkHelp scopes={scopes} search={search} onSelect={enterScope} />}
          {hasRecentGroup && (
            <CmdkRecentGroup
              commands={commands}
              isCodeSurface={surface === "code"}
              onSelectCommand={onSelectCommand}
              close={close}
            />
          )}
          {page !== "help" && !hasEverything && (
            <Commands
              search={search}
              commands={listed}
              onSelectCommand={onSelectCommand}
              actions={actions}
            />
          )}
          {hasEverything && (
            <FoundEverywhere
              sources={sources}
              search={search}
              productType={productType}
              commands={listed}
              onSelectCommand={onSelectCommand}
              actions={actions}
              onOpen={open}
              onSeeAll={seeAll}
            />
          )}
        </CmdkList>
      )}
      {scopes.map(
        ({ name, command }) =>
          command && (
            <CommandHandler
              key={name}
              command={command}
              isEnabled={name !== page}
              onRun={() => enterScope(name, search)}
            />
          )
      )}
      <CmdkFooter>
        <CmdkHint>{t("hints.choose")}</CmdkHint>
        <CmdkHint>{t("hints.open")}</CmdkHint>
        {sources.map(
          ({ name, RowAction }) =>
            RowAction && <RowAction key={name} selected={selected} onOpen={open} />
        )}
        {page !== "home" && <CmdkHint>{t("hints.back")}</CmdkHint>}
        {page === "home" && hasOmnibar && <CmdkHint>{t("hints.help")}</CmdkHint>}
      </CmdkFooter>
    </SivoCommand>
  )
}

/** Whose rows a page shows, the first on top. Whoever types a command's name means the command. */
function rowsOfPage(page: Page, sources: readonly Source[]): readonly string[] {
  // With sources a and b, home gives "commands", a, b. The order carries meaning: it is the rank
  // that the filter receives.
  if (page === "home") return ["commands", ...sources.map(({ name }) => name)]
  // The session page shows commands too, so its rows are ranked under that name.
  return [page === "session" ? "commands" : page]
}

interface CommandHandlerProps {
  readonly command: SivoKeybinding
  readonly isEnabled: boolean
  readonly onRun: () => void
}

/**
 * A component for a single command, because the number of scopes can change between renders and a
 * hook may not be called in a loop of changing length.
 */
function CommandHandler({ command, isEnabled, onRun }: CommandHandlerProps) {
  useSivoHandleKeybinding({ keybinding: command, enabled: isEnabled, handler: onRun })
  return null
}

/** The row that Enter chooses, by its value. There is one as soon as there are rows. */
function useSelectedRow() {
  const [selected, setSelected] = useState("")
  const list = useRef<HTMLDivElement>(null)
  // Runs once and observes the element that is there then, so the list has to stay the same
  // element while pages change inside it.
  useEffect(() => {
    // The list itself chooses when the search changes. Rows that come later would wait for a key.
    const observer = new MutationObserver(() => {
      // A row that is already chosen keeps its place, however many rows arrive above or below it.
      if (list.current?.querySelector("[cmdk-item][aria-selected=true]")) return
      const first = list.current?.querySelector("[cmdk-item]:not([aria-disabled=true])")
      // Without a row that can be chosen the value falls back to empty, and Enter has nothing to
      // act on until the next change.
      setSelected(first?.getAttribute("data-value") ?? "")
    })
    // Rows sit inside groups, hence the subtree. Attributes are not observed, so moving the choice
    // with the arrow keys does not call this.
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
    // Read in the initializer, so it happens on mounting and later renders keep the result,
    // although the focus is in the field by then.
    const focusedBefore = document.activeElement
    return { focusedBefore, active: findActiveKeybindings(focusedBefore) }
  })
  const commandCount = selectPaletteCommands(start.active).length
  // `start` does not change while mounted, so an opening is reported once. Signed out, nothing is
  // sent; signing in meanwhile would send it then.
  useEffect(() => {
    if (isSignedIn) track(TrackingEventName.CMDK_OPEN, { command_count: commandCount })
  }, [isSignedIn, commandCount])
  return start
}
