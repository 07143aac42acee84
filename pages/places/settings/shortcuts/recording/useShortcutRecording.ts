import { useEffect, useRef, useState } from "react"
import type { SivoKeybinding, SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import type { RecordedKeys, RecordingState, ShortcutRpcs } from "#shared/desktop/keybindings/rpc.ts"
import { useSivoStableCallback } from "../../../../base/design-system/index.ts"
import { useCommandBindingSources } from "../../../../base/keybindings/index.ts"
import { useRpcRuntime } from "../../../../base/rpc/index.ts"
import { saveShortcut, type KeysHolder, type ShortcutFault } from "../saveShortcut.ts"
import { listenToRecorder } from "./listenToRecorder.ts"

export type RecordingStatus =
  /** With the reason that ended the last attempt. */
  | { readonly type: "idle"; readonly error: ShortcutFault | null }
  /** With the reason why the last keys were refused, and those keys. */
  | {
      readonly type: "recording"
      readonly error: ShortcutFault | null
      readonly failedKeys: SivoKeyCombo | null
    }
  | { readonly type: "saving"; readonly keys: SivoKeyCombo }

export interface ShortcutRecordingOptions {
  readonly command: SivoKeybinding
  /** The command's new keys, all of them, with the recorded ones among them. */
  readonly bindingsWith: (recorded: SivoKeyCombo) => readonly SivoKeyCombo[]
}

export interface ShortcutRecording {
  readonly status: RecordingStatus
  readonly start: () => void
  readonly cancel: () => void
  /** Takes the refused keys from the command that has them. */
  readonly takeFrom: (holder: KeysHolder) => void
  /** For the element that has the focus while keys are recorded. */
  readonly recorderRef: React.RefObject<HTMLElement | null>
}

const idle: RecordingStatus = { type: "idle", error: null }

/** Hears the keys that the user wants for a command and stores them as soon as they are pressed. */
export function useShortcutRecording({
  command,
  bindingsWith
}: ShortcutRecordingOptions): ShortcutRecording {
  const runtime = useRpcRuntime<typeof ShortcutRpcs>()
  const { keymap, layout } = useCommandBindingSources()
  const [status, setStatus] = useState<RecordingStatus>(idle)
  const recorderRef = useRef<HTMLElement>(null)
  /** Counts attempts, so that what an earlier one still hears changes nothing. */
  const attempt = useRef(0)

  const save = async (keys: SivoKeyCombo, from?: KeysHolder) => {
    const own = attempt.current
    setStatus({ type: "saving", keys })
    const fault = await saveShortcut(runtime, command.id, bindingsWith(keys), from)
    if (own !== attempt.current) return
    setStatus(fault ? { type: "recording", error: fault, failedKeys: keys } : idle)
  }
  const record = useSivoStableCallback((keys: RecordedKeys) => {
    if (status.type !== "recording") return
    if ("binding" in keys) void save(keys.binding)
    else setStatus({ type: "recording", error: "unsupportedKey", failedKeys: null })
  })
  const end = useSivoStableCallback((error: ShortcutFault | null) => {
    attempt.current++
    setStatus({ type: "idle", error })
  })

  const isRecording = status.type !== "idle"
  // Only the main process hears a modifier alone, and the keys of a command that works everywhere.
  const isHeardByShell = command.scope === "global" && keymap.platform !== "linux"
  useEffect(() => {
    if (!isRecording) return undefined
    return listenToRecorder(recorderRef, layout, {
      onKeys: (keys) => isHeardByShell || record(keys),
      onCancel: () => end(null)
    })
  }, [isRecording, isHeardByShell, layout, record, end])
  useEffect(() => {
    if (!isRecording || !isHeardByShell) return undefined
    const store = runtime.subscription("shortcuts.recordedKeys")
    const hear = (isNew: boolean) => {
      const snapshot = store.getSnapshot()
      if (snapshot.status === "failed") end("unknownError")
      if (snapshot.status !== "ready" || snapshot.stale) return
      const heard: RecordingState = snapshot.value
      if (heard && "reason" in heard) end(heard.reason)
      else if (heard && isNew) record(heard)
    }
    // The reason why an attempt a moment ago failed may still stand there, and no other would follow.
    hear(false)
    return store.subscribe(() => hear(true))
  }, [isRecording, isHeardByShell, runtime, record, end])

  return {
    status,
    recorderRef,
    start: () => setStatus({ type: "recording", error: null, failedKeys: null }),
    cancel: () => end(null),
    takeFrom: (holder) => {
      if (status.type === "recording" && status.failedKeys) void save(status.failedKeys, holder)
    }
  }
}
