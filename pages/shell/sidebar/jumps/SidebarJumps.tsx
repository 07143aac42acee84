/*
 * Binds nine commands to the first nine jump rows of the sidebar, and numbers those rows while the
 * modifier is held. Both take the rows from the DOM through readJumpRows at the moment they need
 * them, so numbers and jumps follow the same order. The numbers go through a store in context, so
 * showing them redraws the rows that read it and not the whole sidebar.
 */
import { useEffect, useRef, useState, type ReactNode } from "react"
import { appCommands, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { createJumpNumbers, JumpNumbersContext } from "./jumpNumbers.ts"
import { readJumpRows } from "./readJumpRows.ts"

const jumpCommands = [
  appCommands.goToSession1,
  appCommands.goToSession2,
  appCommands.goToSession3,
  appCommands.goToSession4,
  appCommands.goToSession5,
  appCommands.goToSession6,
  appCommands.goToSession7,
  appCommands.goToSession8,
  appCommands.goToSession9
]

/** So long the modifier is held before the numbers show: shortcuts are quicker. */
const showDelayMs = 400

/** Number keys open the first rows inside. While the modifier is held, the rows show their numbers. */
export function SidebarJumps({ children }: { readonly children: ReactNode }) {
  const root = useRef<HTMLDivElement>(null)
  // Made once and kept for the component's life, so the context value stays the same.
  const [numbers] = useState(createJumpNumbers)
  const { push } = useAppNavigationActions()
  const { isDesktop, desktopApi } = useDesktop()
  const modifier = desktopApi?.platform === "darwin" ? "Meta" : "Control"

  useEffect(() => {
    if (!isDesktop) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    let isShown = false
    const show = (): void => {
      const rows = readJumpRows(root.current).slice(0, jumpCommands.length)
      // Numbers start at 1: index 0 belongs to goToSession1, the first of jumpCommands.
      numbers.set(new Map(rows.map(({ rowId }, index) => [rowId, index + 1])))
      isShown = true
    }
    const hide = (): void => {
      clearTimeout(timer)
      // Without this check, each key press would tell the listeners, even with no numbers to take
      // away.
      if (isShown) numbers.set(new Map())
      isShown = false
    }
    const follow = ({ key, repeat }: KeyboardEvent): void => {
      // A held key repeats its keydown, and each repeat would otherwise hide the numbers and start
      // the wait anew.
      if (repeat) return
      // Any further key ends the wait: the modifier and then another key within 400 ms shows no
      // numbers.
      hide()
      if (key === modifier) timer = setTimeout(show, showDelayMs)
    }
    // Capturing hears the keys even when something inside the page stops them from bubbling.
    addEventListener("keydown", follow, { capture: true })
    addEventListener("keyup", hide, { capture: true })
    // A modifier let go in another window sends no keyup here, so losing focus has to hide the
    // numbers.
    addEventListener("blur", hide)
    return () => {
      hide()
      removeEventListener("keydown", follow, { capture: true })
      removeEventListener("keyup", hide, { capture: true })
      removeEventListener("blur", hide)
    }
  }, [isDesktop, modifier, numbers])

  return (
    <JumpNumbersContext value={numbers}>
      {jumpCommands.map((command, index) => (
        <SidebarJumpHandler
          key={command.id}
          command={command}
          enabled
          onRun={() => {
            // Rows may have come or gone since the last press, so they are read anew. With fewer
            // rows than the number, nothing opens.
            const row = readJumpRows(root.current)[index]
            if (row) push(row.target)
          }}
        />
      ))}
      <div ref={root} className="contents">
        {children}
      </div>
    </JumpNumbersContext>
  )
}

interface SidebarJumpHandlerProps {
  readonly command: SivoKeybinding
  readonly enabled: boolean
  readonly onRun: () => void
}

/**
 * One component for each command lets the hook run once for each without being called in a loop.
 */
export function SidebarJumpHandler({ command, enabled, onRun }: SidebarJumpHandlerProps) {
  useSivoHandleKeybinding({ keybinding: command, enabled, handler: onRun })
  return null
}
