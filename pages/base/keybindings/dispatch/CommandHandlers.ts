import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { findSivoFocusedKeybindingBoundaries, type FocusedBoundary } from "./boundaryMarks.ts"
import { leaveOpenModal, leavesOpenModal } from "./leaveOpenModal.ts"
import { selectHandler, type CommandHandler } from "./selectHandler.ts"

/** Where a run came from, such as "keyboard", "button", "palette", "terminal" or "desktop". */
export type RunSource = string

export interface CommandRun {
  readonly command: SivoKeybinding
  readonly source: RunSource
}

/** So long somebody who clicked in the tray still looks for what it should open. */
const COMING_MS = 10_000

/** What the page can do on command, and who does it. */
export class CommandHandlers {
  /** Whoever registered keeps its latest wishes in the reference. */
  readonly #registrations = new Set<{ readonly current: CommandHandler }>()
  readonly #listeners = new Listeners<[run: CommandRun]>()
  #awaited: {
    readonly commandId: string
    readonly until: number
    readonly run: () => void
  } | null = null

  /** Gives the function that takes the handler off. */
  register(registration: { readonly current: CommandHandler }): () => void {
    this.#registrations.add(registration)
    const awaited = this.#awaited
    if (awaited?.commandId === registration.current.keybinding.id) {
      this.#awaited = null
      // After all else that comes with this part of the page.
      if (performance.now() < awaited.until) setTimeout(awaited.run)
    }
    return () => void this.#registrations.delete(registration)
  }

  /** Each once, in the order in which they came. */
  commands(): readonly SivoKeybinding[] {
    const commands = [...this.#registrations].map(({ current }) => current.keybinding)
    return [...new Map(commands.map((command) => [command.id, command])).values()]
  }

  /** The given commands that can run while the focus is in these regions. */
  filterActive(
    commands: readonly SivoKeybinding[],
    focusedBoundaries: readonly FocusedBoundary[]
  ): readonly SivoKeybinding[] {
    return commands.filter((command) => this.#select(command, focusedBoundaries) !== undefined)
  }

  /** False when nobody can do it now. */
  run(
    commandId: string,
    focusedBoundaries: readonly FocusedBoundary[],
    source: RunSource
  ): boolean {
    const command = this.commands().find(({ id }) => id === commandId)
    const selected = command && this.#select(command, focusedBoundaries)
    if (!selected) return false
    if (leavesOpenModal(command, focusedBoundaries)) {
      leaveOpenModal((hasClosed) => {
        if (!hasClosed) return
        const boundaries = findSivoFocusedKeybindingBoundaries(document.activeElement)
        this.run(commandId, boundaries, source)
      })
      return true
    }
    selected.handler()
    this.notifyRun({ command, source })
    return true
  }

  /** For menus outside the page, which may still be coming: then it does this as soon as it can. */
  runFromOutside(commandId: string, source: RunSource): void {
    const run = (): void => {
      const boundaries = findSivoFocusedKeybindingBoundaries(document.activeElement)
      this.run(commandId, boundaries, source)
    }
    const isKnown = this.commands().some(({ id }) => id === commandId)
    this.#awaited = isKnown ? null : { commandId, until: performance.now() + COMING_MS, run }
    if (isKnown) run()
  }

  /** Tells of a run; somebody else has done the work. */
  notifyRun(run: CommandRun): void {
    this.#listeners.tell(run)
  }

  subscribeToRuns(listener: (run: CommandRun) => void): () => void {
    return this.#listeners.subscribe(listener)
  }

  #select(
    command: SivoKeybinding,
    focusedBoundaries: readonly FocusedBoundary[]
  ): CommandHandler | undefined {
    const handlers = [...this.#registrations]
      .map(({ current }) => current)
      .filter(({ keybinding }) => keybinding.id === command.id)
    return selectHandler({ command, handlers }, focusedBoundaries)
  }
}
