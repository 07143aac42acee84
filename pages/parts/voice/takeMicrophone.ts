import { endSubscription, ipc, onEvents } from "../../base/rpc/index.ts"

/**
 * Only one listens at a time, dictation into other programs included: the last one is told to end, or it would hear
 * what is meant for this one. Gives the function to call once this one has ended.
 */
export function takeMicrophone(end: () => void): () => void {
  const turn = ipc.subscription("voiceInput.takeMicrophone", { turnId: crypto.randomUUID() })
  const stop = onEvents(turn, end)
  return () => {
    stop()
    endSubscription(turn)
  }
}
