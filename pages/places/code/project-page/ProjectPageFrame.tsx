import type { ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import {
  CHAT_RAIL_PADDING_CLASSNAME,
  ChatInputContainer,
  LANDING_CONTENT_MAX_WIDTH_CLASSNAME
} from "../../../talk/composer/index.ts"

interface ProjectPageFrameProps {
  readonly heading: ReactNode
  readonly composer: ReactNode
  /** What stands below the composer, and may be long. */
  readonly children: ReactNode
}

/** All of it scrolls as one page, on the text's edge. */
export const ProjectPageFrame = ({ heading, composer, children }: ProjectPageFrameProps) => (
  <div className="min-h-0 w-full flex-1 overflow-x-clip overflow-y-auto [scrollbar-gutter:stable]">
    <Column className="pt-14 pb-5 [@media(max-height:560px)]:pt-5">{heading}</Column>
    <ChatInputContainer>{composer}</ChatInputContainer>
    <Column className="pt-8 pb-8">{children}</Column>
  </div>
)

interface ColumnProps {
  readonly className: string
  readonly children: ReactNode
}

const Column = ({ className, children }: ColumnProps) => (
  <div className={cn(CHAT_RAIL_PADDING_CLASSNAME, className)}>
    <div className={cn("mx-auto px-hang", LANDING_CONTENT_MAX_WIDTH_CLASSNAME)}>{children}</div>
  </div>
)
