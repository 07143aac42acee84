import { useEffect, type RefObject } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  composerDrafts,
  joinMessages,
  readDraft,
  type ChatInputHandle
} from "../../../talk/composer/index.ts"
import { withFollowUp } from "../queue/withFollowUp.ts"

/** Brings back into the composer what lies under these names, and has no composer of its own any more. */
export function useRecoveredDrafts(
  prefix: string,
  input: RefObject<ChatInputHandle | null>,
  isLeft: (name: string) => boolean = () => true,
  /** Tells when more of them may be left. */
  subscribe?: (listener: () => void) => () => void
): void {
  const account = useSession()?.session
  const store = account && composerDrafts(account)
  const isOrphan = useSivoStableCallback(isLeft)
  useEffect(() => {
    let isOver = false
    const recover = async (): Promise<void> => {
      // By then the composer has its own draft, and a page that was just left has written its last one.
      await store?.whenLoaded()
      const composer = input.current
      if (isOver || !store || !composer) return
      for (const [name, stored] of store.find(prefix)) {
        if (!isOrphan(name)) continue
        const words = readDraft(stored)
        const now = composer.getValues()
        composer.setValues({
          ...withFollowUp(now, { ...now, ...words }),
          // As one text: its parts would stand in paragraphs of their own.
          message: joinMessages(now.message, words.message)
        })
        store.forget(prefix + name)
      }
    }
    void recover()
    const stop = subscribe?.(() => void recover())
    return () => {
      isOver = true
      stop?.()
    }
  }, [store, prefix, input, isOrphan, subscribe])
}
