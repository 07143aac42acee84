/*
 * Shows the prompt of a task as read-only editor content, cut to five lines with a button to
 * unfold it. A skeleton stands in until the task is known. Whether the button appears is measured,
 * not guessed from the text: an observer compares the full height with the visible one while the
 * text is folded.
 */
import { useLayoutEffect, useMemo, useRef, useState } from "react"
import type { PromptConfig } from "#shared/records/scheduled-tasks/promptConfig.ts"
import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import { cn, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  contentChunkExtendedToEditorContent,
  ReadOnlyEditorContent
} from "../../../talk/composer/index.ts"
import { TaskInstructionsSkeleton } from "../taskSkeletons.tsx"
import { PageSection } from "./PageSection.tsx"

/** What the task asks. Undefined while it is on its way. */
export function TaskInstructionSection({ task }: { readonly task: ScheduledTask | undefined }) {
  const t = useTranslations("Tasks.executions")
  return (
    <PageSection title={t("instructions")}>
      {task ? <TaskInstructions promptConfig={task.promptConfig} /> : <TaskInstructionsSkeleton />}
    </PageSection>
  )
}

/** A few lines of it, and all when somebody wants to read them. */
export function TaskInstructions({ promptConfig }: { readonly promptConfig: PromptConfig }) {
  const t = useTranslations("Tasks.executions")
  const { message } = promptConfig
  // Converted again only when message changes, so folding and unfolding reuse the content.
  const content = useMemo(() => contentChunkExtendedToEditorContent(message), [message])
  const text = useRef<HTMLDivElement>(null)
  const [isWhole, setIsWhole] = useState(false)
  const [isLong, setIsLong] = useState(false)
  // The callback reads isWhole from its closure, so each change needs a new observer. Observing
  // also reports once at the start, which gives the first measurement.
  useLayoutEffect(() => {
    const { current: element } = text
    if (!element) return undefined
    const observer = new ResizeObserver(() => {
      // Unfolded, both heights agree, and measuring then would remove the button that folds the
      // text again. The extra pixel absorbs rounding: at a clientHeight of 105, a scrollHeight of
      // 106 does not count as long and 107 does.
      if (!isWhole) setIsLong(element.scrollHeight > element.clientHeight + 1)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [isWhole])
  return (
    <div className="flex flex-col items-start gap-1">
      <div
        ref={text}
        dir="auto"
        className={cn(
          "w-full overflow-hidden text-ui-sm",
          !isWhole && "max-h-[7.5em] leading-[1.5]"
        )}
      >
        <ReadOnlyEditorContent content={content} />
      </div>
      {isLong && (
        <SivoButton size="sm" variant="ghost" onClick={() => setIsWhole(!isWhole)}>
          {t(isWhole ? "show_less" : "show_all")}
        </SivoButton>
      )}
    </div>
  )
}
