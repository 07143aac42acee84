import { useEffect } from "react"
import { useWatch } from "react-hook-form"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { useHasMessage } from "./ChatInputContext.ts"

export function useIsUploading(): boolean {
  const files = useWatch<ChatInputRecord, "files">({ name: "files" })
  return files.some((file) => file.is === "local-file" && file.upload.status === "uploading")
}

export interface SendWaitsProps {
  readonly isGenerating: boolean
  /** Somebody has pressed Enter, and nothing was sent. */
  readonly wasTried: boolean
  /** Nothing is in the way any more. */
  readonly onOver: () => void
}

/** Says for what a message waits, to whoever wanted to send it. */
export function SendWaits({ isGenerating, wasTried, onOver }: SendWaitsProps) {
  const t = useTranslations("Chat.chat_input.waits")
  const isUploading = useIsUploading()
  const hasMessage = useHasMessage()
  const waits = isGenerating ? hasMessage && "for_answer" : isUploading && "for_files"
  useEffect(() => {
    if (wasTried && !waits) onOver()
  }, [wasTried, waits, onOver])
  return (
    <div aria-live="polite">
      {wasTried && waits && <p className="px-4 pt-1.5 text-ui-sm text-muted">{t(waits)}</p>}
    </div>
  )
}
