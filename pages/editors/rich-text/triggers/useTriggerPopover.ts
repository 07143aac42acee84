/*
 * Ties the trigger plugin of an editor to React through a small store. The plugin writes the
 * trigger's position and the query into the store as the user types, and the hook renders again
 * from it and works out the range. Closing, switching off and unmounting all empty the same store.
 */
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { focusTriggerPlugin, SLASH_POPOVER_NAVIGATION_EVENT } from "./focusTriggerPlugin.ts"
import type { TriggerEditor } from "./TriggerEditor.ts"
import type { TriggerPopover, TriggerPopoverOptions } from "./TriggerPopover.ts"

/** A list that opens at a typed character. */
export function useTriggerPopover(
  editor: TriggerEditor,
  {
    triggerChar,
    navigationEventName = SLASH_POPOVER_NAVIGATION_EVENT,
    isEnabled = true,
    hasMatches,
    armQueryPattern
  }: TriggerPopoverOptions
): TriggerPopover {
  const [store] = useState(() => new OpenedTriggerStore())
  const opened = useSyncExternalStore(store.subscribe, store.get)
  // Reads the `hasMatches` of the latest render, so a new function from the caller does not
  // install the plugin again.
  const hasMatchesNow = useEffectEvent((query: string) => hasMatches?.(query) ?? true)

  // A change to any dependency removes the plugin and closes the list. Callers should therefore
  // keep one `armQueryPattern` object instead of building one on each render.
  useEffect(() => {
    if (!isEnabled) return undefined
    const removePlugin = editor.addPlugin(
      focusTriggerPlugin({
        triggerChar,
        navigationEventName,
        armQueryPattern,
        openTriggerPopover: (position) => store.set({ position, query: "" }),
        closeTriggerPopover: () => store.set(null),
        getPopoverState: () => ({ isOpen: store.get() !== null }),
        getTriggerPosition: () => store.get()?.position ?? 0,
        setPopoverSearchQuery: (query) => {
          const current = store.get()
          // The spread makes a new object, which the identity check in `set` would let through, so
          // equal queries are stopped here.
          if (current && current.query !== query) store.set({ ...current, query })
        },
        hasMatches: () => hasMatchesNow(store.get()?.query ?? "")
      })
    )
    return () => {
      removePlugin()
      store.set(null)
    }
  }, [editor, store, triggerChar, navigationEventName, isEnabled, armQueryPattern])

  // With "/" at 5 and the query "ta", the range runs from 5 to 8.
  const range = opened && {
    from: opened.position,
    to: opened.position + triggerChar.length + opened.query.length
  }
  return {
    isOpen: opened !== null,
    query: opened?.query ?? "",
    range,
    close({ keepText }) {
      store.set(null)
      // `range` belongs to this render, so it outlasts the emptied store.
      if (!keepText && range) editor.dispatch(editor.state.tr.delete(range.from, range.to))
      editor.focus()
    }
  }
}

interface OpenedTrigger {
  /** Of the trigger character. */
  readonly position: number
  readonly query: string
}

class OpenedTriggerStore {
  #opened: OpenedTrigger | null = null
  readonly #listeners = new Listeners()

  readonly subscribe = this.#listeners.subscribe

  /**
   * An arrow function, since it is passed on without its object. It gives the same object until
   * `set` replaces it, as `useSyncExternalStore` requires.
   */
  readonly get = (): OpenedTrigger | null => this.#opened

  set(opened: OpenedTrigger | null): void {
    if (this.#opened === opened) return
    this.#opened = opened
    this.#listeners.tell()
  }
}
