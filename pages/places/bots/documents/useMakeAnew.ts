import { bytesToBase64 } from "../../../base/desktop-api/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"

/** Stores a text where its document was. What lies there meanwhile stays: the text is compared with it then. */
export function useMakeAnew(path: string): (text: string) => Promise<unknown> {
  const { documents } = useDadiVudClient()
  return (text) => {
    const contentBase64 = bytesToBase64(new TextEncoder().encode(text))
    return documents.upload.mutate({ path, contentBase64, markForYou: false }).catch(() => {})
  }
}
