import { useEffect, useEffectEvent, useSyncExternalStore } from "react"
import { useEditor } from "./EditorContext.ts"

/** For children of the editor: hears of what happens in its field, such as a lost focus. */
export function useEditorEventListener<Type extends keyof HTMLElementEventMap>(
  eventType: Type,
  handler: (event: HTMLElementEventMap[Type]) => void
): void {
  const editor = useEditor()
  const field = useSyncExternalStore(editor.subscribe, () => editor.view?.dom)
  const handle = useEffectEvent(handler)
  useEffect(() => {
    const listen = (event: HTMLElementEventMap[Type]) => handle(event)
    field?.addEventListener(eventType, listen)
    return () => field?.removeEventListener(eventType, listen)
  }, [field, eventType])
}
