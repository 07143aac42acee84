import { createContext, useContext, type ComponentProps, type ComponentType } from "react"
import { IconGlobe } from "../../base/design-system/index.ts"
import {
  ChatImage,
  type MarkdownComponents,
  type MarkdownElementProps
} from "../../parts/markdown/index.ts"
import type { SearchPicture } from "./HarnessStep.ts"

/**
 * How a page draws what leads or comes from outside. An assistant wrote the addresses in its steps, so
 * they deserve as much trust as those in its answer.
 */
export interface StepHost {
  readonly Link: ComponentType<ComponentProps<"a">>
  /** The icon of a website, 14 pixels large. */
  readonly Favicon: ComponentType<{
    readonly hostname: string
    readonly iconUrl?: string | undefined
  }>
  /** A picture that was found on the web, as high as the row that it stands in. */
  readonly Picture: ComponentType<SearchPicture>
}

const StepHostContext = createContext<StepHost>({
  Link: (props) => <a target="_blank" rel="noreferrer" {...props} />,
  Favicon: () => <IconGlobe size={14} aria-hidden />,
  // Loaded from its own site it would tell who looks at it.
  Picture: () => null
})

/** Keep the same object: a new one draws all steps again. */
export const StepHostProvider = StepHostContext.Provider

export const useStepHost = (): StepHost => useContext(StepHostContext)

export function StepLink(props: ComponentProps<"a">) {
  const { Link } = useStepHost()
  return <Link {...props} className="text-default underline decoration-1 underline-offset-2" />
}

function HarnessMarkdownLink({ node: _node, ...linkProps }: MarkdownElementProps<"a">) {
  return <StepLink {...linkProps} />
}

const markdownComponents: MarkdownComponents = { a: HarnessMarkdownLink, img: ChatImage }

export const useHarnessMarkdownLinks = (): MarkdownComponents => markdownComponents
