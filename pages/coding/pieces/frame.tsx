import { useEffect, useRef, type ReactNode } from "react"
import {
  cn,
  findFirstControl,
  IconFolder,
  SivoDialogTitle
} from "../../base/design-system/index.ts"

interface FramePart {
  readonly children: ReactNode
}

/** Of the dialog's content: the same for all steps, so that it never jumps. */
export const projectDialogClasses = "h-145 w-150"

export const ProjectDialogTitle = ({ children }: FramePart) => (
  <SivoDialogTitle className="shrink-0 px-5 pt-4.5 pe-14 pb-3 wrap-anywhere">
    {children}
  </SivoDialogTitle>
)

/** Takes the height between title and actions, and scrolls. The focus begins there as soon as it can. */
export function ProjectDialogBody({ children }: FramePart) {
  const body = useRef<HTMLDivElement>(null)
  const hasHadFocus = useRef(false)
  useEffect(() => {
    hasHadFocus.current ||= focusNextStep(body.current!)
  })
  return (
    <div ref={body} className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto px-5 pt-1 pb-5">
      {children}
    </div>
  )
}

/** Gives whether the focus has found its place. */
function focusNextStep(body: HTMLElement): boolean {
  const { activeElement } = document
  if (body.contains(activeElement) || activeElement?.closest(`[${footerMark}]`)) return true
  // As long as the focus is outside, the dialog is only opening, and chooses by itself.
  if (activeElement !== document.body && !activeElement?.closest("[role=dialog]")) return false
  const first = findFirstControl(body)
  first?.focus()
  return first !== undefined
}

const footerMark = "data-project-dialog-footer"

export const ProjectDialogFooter = ({ children }: FramePart) => (
  <div
    {...{ [footerMark]: "" }}
    className="flex shrink-0 flex-wrap justify-end gap-2 border-t border-default px-5 py-3"
  >
    {children}
  </div>
)

const bannerHeights = { options: "h-64", compact: "h-20" }

interface ProjectDialogBannerProps {
  readonly size: keyof typeof bannerHeights
  readonly children?: ReactNode
}

/** Ruled like the pages of a notebook that somebody has leafed through. */
const ProjectDialogBanner = ({ size, children }: ProjectDialogBannerProps) => (
  <div
    data-project-dialog-banner
    className={cn("relative grid shrink-0 place-items-center overflow-hidden", bannerHeights[size])}
  >
    <svg
      aria-hidden
      viewBox="0 0 629 310"
      preserveAspectRatio="xMidYMid slice"
      className="absolute inset-0 size-full fill-none stroke-(--border-default)"
    >
      {bannerLines.map((line) => (
        <path key={line} d={line} />
      ))}
    </svg>
    {children}
  </div>
)

const bannerLines = Array.from({ length: 18 }, (_, index) => {
  const y = index * 18 + 2
  const lift = 46 - index * 4
  return `M0 ${y} C 160 ${y - lift}, 300 ${y + lift}, 629 ${y - lift / 2}`
})

export const ProjectOptionsBanner = () => (
  <ProjectDialogBanner size="options">
    <IconFolder aria-hidden size={72} className="icon-accent relative" />
  </ProjectDialogBanner>
)
