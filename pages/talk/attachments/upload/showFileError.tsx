import { toast } from "../../../base/design-system/index.ts"
import type { TranslateChat } from "../TranslateChat.ts"

/** So long the notice stays after the last file that failed, in milliseconds. */
const NOTICE_MS = 8000
/** Of many problems, the notice tells the newest. */
const MAX_TOLD = 3

const messages = new Set<string>()
let lastAt = -Infinity

/** One notice for all files that fail in a row. A reason that names none of them is told once. */
export function showFileError(message: string, t: TranslateChat): void {
  const now = performance.now()
  if (now - lastAt > NOTICE_MS) messages.clear()
  lastAt = now
  messages.add(message)
  const told = [...messages].slice(-MAX_TOLD).toReversed()
  const others = messages.size - told.length
  const content = {
    title: t("file_upload.failed_files", { count: messages.size }),
    description: (
      <ul className="flex flex-col gap-1 wrap-anywhere">
        {told.map((text) => (
          <li key={text}>{text}</li>
        ))}
        {others > 0 && <li>{t("file_upload.more_failed_files", { count: others })}</li>}
      </ul>
    )
  }
  toast.error(messages.size === 1 ? message : content, { id: "file-errors", duration: NOTICE_MS })
}
