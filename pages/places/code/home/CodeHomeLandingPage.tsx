/*
 * Lays out the start page with a logo and greeting on top, the composer or its substitute as the
 * main part, and optional content around them. It holds no state.
 */
import type { ReactNode } from "react"
import { CodeLandingLogo, ScrollableLandingPageLayout } from "../../../parts/landing/index.ts"
import { CodeGreeting } from "./CodeGreeting.tsx"

export interface CodeHomeLandingPageProps {
  /** Under the greeting. */
  readonly place?: ReactNode
  /** Under the composer. */
  readonly below?: ReactNode
  /** The composer, or what stands in its place. */
  readonly children: ReactNode
}

/**
 * On windows up to 560px high the logo is hidden, which leaves the room to the greeting and the
 * composer.
 */
export const CodeHomeLandingPage = ({ place, below, children }: CodeHomeLandingPageProps) => (
  <ScrollableLandingPageLayout
    header={
      <>
        <span className="[@media(max-height:560px)]:hidden">
          <CodeLandingLogo />
        </span>
        <div className="flex max-w-full flex-col gap-1.5">
          <h1 className="text-title-lg text-balance wrap-anywhere">
            <CodeGreeting />
          </h1>
          {place}
        </div>
      </>
    }
    composer={children}
  >
    {below}
  </ScrollableLandingPageLayout>
)
