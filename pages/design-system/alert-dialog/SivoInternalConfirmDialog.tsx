/*
 * Lets any component below the provider ask for confirmation with a call instead of rendering a
 * dialog of its own. `confirm` stores the question and opens the one dialog that all share.
 * `Question` then shows it, runs the handler of the chosen answer, waits for it and closes the
 * dialog. `confirm` itself returns nothing, so what follows an answer belongs in that answer's
 * `onClick`.
 */
import { createContext, useMemo, useState, type ReactNode } from "react"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle
} from "./SivoAlertDialog.tsx"

interface Answer {
  readonly label: string
  /** The dialog stays, and shows that it is busy, until a returned promise settles. */
  readonly onClick?: (() => unknown) | undefined
}

export interface SivoQuestion {
  readonly title: ReactNode
  readonly description?: ReactNode
  /** "Cancel" without more. Escape closes the dialog and runs nothing. */
  readonly cancel?: Partial<Answer> | undefined
  readonly confirm: Answer & { readonly isDestructive?: boolean | undefined }
}

/**
 * Null means that no provider stands above, which `useSivoConfirmDialog` turns into its error
 * message.
 */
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
  const [asked, setAsked] = useState<{ count: number; question?: SivoQuestion }>({ count: 0 })
  // Kept apart from the question, so that closing does not take the text away.
  const [isOpen, setIsOpen] = useState(false)
  // The state setters never change, so the value can be made once. Opening or closing a question
  // then does not render the users of the context anew.
  const context = useMemo(
    () => ({
      confirm: (question: SivoQuestion) => {
        // The count is the `key` of `Question`, so each call mounts a fresh one. Were the second
        // question to reuse the first one's state, `chosen` would still be set and its buttons
        // would do nothing.
        setAsked(({ count }) => ({ count: count + 1, question }))
        setIsOpen(true)
      }
    }),
    []
  )
  return (
    <ConfirmContext value={context}>
      {children}
      <SivoAlertDialog open={isOpen} onOpenChange={setIsOpen}>
        {asked.question && (
          <Question key={asked.count} question={asked.question} close={() => setIsOpen(false)} />
        )}
      </SivoAlertDialog>
    </ConfirmContext>
  )
}

interface QuestionProps {
  readonly question: SivoQuestion
  readonly close: () => void
}

function Question({ question: { title, description, cancel, confirm }, close }: QuestionProps) {
  const t = useUiTranslations("Ui.components.confirmDialog")
  // Null until an answer is chosen. From then on Escape is blocked, and the confirm button shows
  // that it is loading if the choice is the `confirm` object itself.
  const [chosen, setChosen] = useState<Partial<Answer> | null>(null)
  // Runs for both buttons. `answer` is undefined when the question brings no `cancel`; then there
  // is nothing to wait for.
  const choose = async (event: React.MouseEvent, answer: Partial<Answer> | undefined) => {
    // Keeps the click from closing the dialog at once; `close` does so when the handler has
    // settled.
    event.preventDefault()
    // Further clicks are ignored while the first answer is being carried out, so a slow action is
    // not started again.
    if (chosen) return
    // The empty object stands in for a missing answer, as `chosen` has to be something other than
    // null.
    setChosen(answer ?? {})
    try {
      await answer?.onClick?.()
    } finally {
      // Reached after a failure as well. The error is not caught here, so a handler that can fail
      // has to tell the user itself.
      close()
    }
  }
  return (
    <SivoAlertDialogContent onEscapeKeyDown={(event) => chosen && event.preventDefault()}>
      <SivoAlertDialogHeader>
        <SivoAlertDialogTitle>{title}</SivoAlertDialogTitle>
        {description && <SivoAlertDialogDescription>{description}</SivoAlertDialogDescription>}
      </SivoAlertDialogHeader>
      <SivoAlertDialogFooter>
        <SivoAlertDialogCancel onClick={(event) => void choose(event, cancel)}>
          {cancel?.label ?? t("cancel")}
        </SivoAlertDialogCancel>
        <SivoAlertDialogAction
          variant={confirm.isDestructive ? "danger" : "primary"}
          isLoading={chosen === confirm}
          onClick={(event) => void choose(event, confirm)}
        >
          {confirm.label}
        </SivoAlertDialogAction>
      </SivoAlertDialogFooter>
    </SivoAlertDialogContent>
  )
}
