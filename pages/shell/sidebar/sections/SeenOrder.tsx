import {
  createContext,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
  type FocusEvent,
  type PointerEvent,
  type ReactNode
} from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { keepSeenOrder } from "./keepSeenOrder.ts"

interface SeenOrder {
  /** Somebody aims at a row, by pointer or by key. */
  readonly isHeld: boolean
  readonly awaitedKeys: ReadonlySet<string>
  /** What the user has sent somewhere shows there at once. */
  readonly awaitItem: (key: string) => void
}

const SeenOrderContext = createContext<SeenOrder>({
  isHeld: false,
  awaitedKeys: new Set(),
  awaitItem: () => {}
})

/**
 * Lists inside keep their order while the pointer is over them, or the keys walk through them: a click hits
 * what was seen. Whoever types elsewhere aims at nothing, wherever the pointer rests.
 */
export function SeenOrderProvider({ children }: { readonly children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null)
  const [isPointedAt, setIsPointedAt] = useState(false)
  const [isWalked, setIsWalked] = useState(false)
  const [awaitedKeys, setAwaitedKeys] = useState<ReadonlySet<string>>(new Set())
  const isHeld = isPointedAt || isWalked
  if (!isHeld && awaitedKeys.size > 0) setAwaitedKeys(new Set())

  useEffect(() => {
    const hearKey = ({ target }: KeyboardEvent): void => {
      if (!box.current?.contains(target as Node)) setIsPointedAt(false)
    }
    addEventListener("keydown", hearKey, { capture: true })
    return () => removeEventListener("keydown", hearKey, { capture: true })
  }, [])

  const awaitItem = useSivoStableCallback((key: string) =>
    setAwaitedKeys((known) => new Set([...known, key]))
  )
  const order = useMemo(
    () => ({ isHeld, awaitedKeys, awaitItem }),
    [isHeld, awaitedKeys, awaitItem]
  )
  return (
    <SeenOrderContext value={order}>
      <div
        ref={box}
        className="contents"
        onPointerMove={({ pointerType }: PointerEvent) => setIsPointedAt(pointerType !== "touch")}
        onPointerLeave={() => setIsPointedAt(false)}
        onFocus={({ target }: FocusEvent) => setIsWalked(target.matches(":focus-visible"))}
        onBlur={() => setIsWalked(false)}
      >
        {children}
      </div>
    </SeenOrderContext>
  )
}

export const useAwaitItem = (): SeenOrder["awaitItem"] => useContext(SeenOrderContext).awaitItem

/**
 * The items in an order that does not change while somebody aims at one of them. They have to be the same
 * list until one changes. What the page shows is always among them.
 */
export function useSeenOrder<Item>(
  items: readonly Item[],
  keyOf: (item: Item) => string,
  openKey?: string
): readonly Item[] {
  const { isHeld, awaitedKeys } = useContext(SeenOrderContext)
  const [seen, setSeen] = useState(items)
  const isAwaited = (item: Item): boolean => keyOf(item) === openKey || awaitedKeys.has(keyOf(item))
  const shown = isHeld ? keepSeenOrder({ seen, items, keyOf, isAwaited }) : items
  if (shown !== seen) setSeen(shown)
  return shown
}
