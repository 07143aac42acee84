import { useRef, useState } from "react"

type SendAfterSave = <Input>(
  isBlocked: () => boolean,
  send: (input: Input) => Promise<boolean>,
  input: Input
) => Promise<boolean>

export interface CanvasSaveBeforeSend {
  /** A message waits for the document to be saved. */
  readonly isSendPending: boolean
  readonly sendAfterCanvasSave: SendAfterSave
  /** The same, but no second message goes while one is waiting. */
  readonly sendMessageAfterCanvasSave: SendAfterSave
}

/** Saves the open document first: the answer may speak of what the user has just changed in it. */
export function useCanvasSaveBeforeSend(saveCanvas: () => Promise<void>): CanvasSaveBeforeSend {
  const [isSendPending, setIsSendPending] = useState(false)
  // The state alone would let a second press through until the next render.
  const isPending = useRef(false)

  const setPending = (value: boolean): void => {
    isPending.current = value
    setIsSendPending(value)
  }

  return {
    isSendPending,
    async sendAfterCanvasSave(isBlocked, send, input) {
      if (isBlocked()) return false
      await saveCanvas()
      return send(input)
    },
    async sendMessageAfterCanvasSave(isBlocked, send, input) {
      if (isPending.current || isBlocked()) return false
      setPending(true)
      try {
        await saveCanvas()
      } finally {
        setPending(false)
      }
      return send(input)
    }
  }
}
