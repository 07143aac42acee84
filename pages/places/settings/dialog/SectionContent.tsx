import { QueryErrorResetBoundary } from "@tanstack/react-query"
import { Suspense, useState, type ReactNode } from "react"
import { LoadFailure, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { HideOnError } from "./HideOnError.tsx"

export interface SectionContentProps {
  readonly isShown: boolean
  /** Of what stands here after a failure. */
  readonly failureClassName?: string
  readonly children: ReactNode
}

/** What a section shows. One that has failed begins anew when it is opened again or told to. */
export function SectionContent({ isShown, failureClassName, children }: SectionContentProps) {
  const t = useTranslations("settings")
  const [hasFailed, setHasFailed] = useState(false)
  const [attempt, setAttempt] = useState(0)
  const [wasShown, setWasShown] = useState(isShown)
  const tryAgain = () => {
    setHasFailed(false)
    setAttempt(attempt + 1)
  }
  if (isShown !== wasShown) {
    setWasShown(isShown)
    if (isShown && hasFailed) tryAgain()
  }
  return (
    <>
      {hasFailed && (
        <LoadFailure text={t("failed")} onRetry={tryAgain} className={failureClassName} />
      )}
      <QueryErrorResetBoundary key={attempt}>
        {({ reset }) => (
          <ForgetFailures reset={reset}>
            <HideOnError onError={() => setHasFailed(true)}>
              <Suspense fallback={<SectionLoading />}>{children}</Suspense>
            </HideOnError>
          </ForgetFailures>
        )}
      </QueryErrorResetBoundary>
    </>
  )
}

const SectionLoading = () => (
  <div className="h-40">
    <SivoLoaderCentered />
  </div>
)

interface ForgetFailuresProps {
  readonly reset: () => void
  readonly children: ReactNode
}

/** Without it a query that has failed once fails again at each later look, and asks nobody. */
function ForgetFailures({ reset, children }: ForgetFailuresProps) {
  useState(reset)
  return children
}
