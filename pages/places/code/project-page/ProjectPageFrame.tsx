import type { ReactNode } from "react"
import { PageCodeContainer } from "../../../coding/pieces/index.ts"
import { ChatInputContainer } from "../../../talk/composer/index.ts"

interface ProjectPageFrameProps {
  readonly head: ReactNode
  readonly composer: ReactNode
  /** What stands below the composer, and may be long. */
  readonly children: ReactNode
}

/** All of it scrolls as one page, on the text's edge. */
export const ProjectPageFrame = ({ head, composer, children }: ProjectPageFrameProps) => (
  <div className="min-h-0 w-full flex-1 overflow-x-clip overflow-y-auto [scrollbar-gutter:stable]">
    {head}
    <ChatInputContainer column="page">{composer}</ChatInputContainer>
    <PageCodeContainer>{children}</PageCodeContainer>
  </div>
)
