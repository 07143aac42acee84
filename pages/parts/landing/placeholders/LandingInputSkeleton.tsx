import { Suspense, type ReactNode } from "react"
import { ChatInputSkeleton } from "./ChatInputSkeleton.tsx"
import { ScrollableLandingPageLayout } from "./ScrollableLandingPageLayout.tsx"

/** As high as a title of one line. */
const TITLE_PLACEHOLDER = "\u00A0"

export interface LandingInputSkeletonProps {
  readonly logo: ReactNode
  readonly title?: ReactNode
  readonly inputSkeleton?: ReactNode
}

/** Stands for a landing page, so that nothing jumps when the page comes. */
export function LandingInputSkeleton({
  logo,
  title = TITLE_PLACEHOLDER,
  inputSkeleton
}: LandingInputSkeletonProps) {
  return (
    <ScrollableLandingPageLayout
      header={
        <>
          <div aria-hidden className="[@media(max-height:560px)]:hidden">
            {logo}
          </div>
          <h1 className="text-title-lg text-balance">
            <Suspense fallback={TITLE_PLACEHOLDER}>{title}</Suspense>
          </h1>
        </>
      }
      composer={inputSkeleton ?? <ChatInputSkeleton className="w-full" />}
    />
  )
}
