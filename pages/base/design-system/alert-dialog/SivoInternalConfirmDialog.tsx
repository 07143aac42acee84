import { createContext, useMemo, useState, type ReactNode } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { createLateComponent } from "../loading/createLateComponent.tsx"
import type { ConfirmQuestionProps } from "./ConfirmQuestion.tsx"

/** Its scripts come as soon as the page has been drawn. */
const ConfirmQuestion = createLateComponent<ConfirmQuestionProps>(
  async () => (await import("./ConfirmQuestion.tsx")).ConfirmQuestion
)

export interface SivoAnswer {
  readonly label: string
  /** The dialog stays, and shows that it is busy, until a returned promise settles. */
  readonly onClick?: (() => unknown) | undefined
}

export interface SivoQuestion {
  readonly title: ReactNode
  readonly description?: ReactNode
  /** "Cancel" without more. Escape closes the dialog and runs nothing. */
  readonly cancel?: Partial<SivoAnswer> | undefined
  readonly confirm: SivoAnswer & { readonly isDestructive?: boolean | undefined }
  /** After the answer, and also when there was none. */
  readonly onClose?: (() => void) | undefined
}

const ConfirmContext = createContext<{ readonly confirm: (question: SivoQuestion) => void } | null>(
  null
)

/** Gives `confirm`, which asks before something is done: `confirm({ title, confirm: { label } })`. */
export function useSivoConfirmDialog() {
  return useRequiredContext(
    ConfirmContext,
    "useSivoConfirmDialog must be used within a SivoProvider"
  )
}

/** Shows the questions of everything below it. */
export function SivoInternalConfirmDialog({ children }: { readonly children?: ReactNode }) {
  // The question outlives its answer: it can still be read while the dialog fades.
  const [asked, setAsked] = useState<ConfirmQuestionProps["asked"]>({ count: 0 })
  const [isOpen, setIsOpen] = useState(false)
  const context = useMemo(
    () => ({
      confirm: (question: SivoQuestion) => {
        setAsked(({ count }) => ({ count: count + 1, question }))
        setIsOpen(true)
      }
    }),
    []
  )
  const changeOpen = (opens: boolean): void => {
    setIsOpen(opens)
    if (!opens) asked.question?.onClose?.()
  }
  return (
    <ConfirmContext value={context}>
      {children}
      <ConfirmQuestion asked={asked} isOpen={isOpen} onOpenChange={changeOpen} />
    </ConfirmContext>
  )
}
