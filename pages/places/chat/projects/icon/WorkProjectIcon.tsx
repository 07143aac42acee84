import type { ReactNode } from "react"
import {
  cn,
  createLateComponent,
  SivoTypographySpan,
  type SivoTypographyProps
} from "../../../../base/design-system/index.ts"
import type { WorkspaceIconProps } from "./WorkspaceIcon.tsx"

/** Few projects have an emoji of the workspace: what draws it comes with the first. */
const WorkspaceIcon = createLateComponent<WorkspaceIconProps>(
  async () => (await import("./WorkspaceIcon.tsx")).WorkspaceIcon
)

const sizes = {
  sm: { box: "size-4 leading-4", text: "default", pixels: 16 },
  md: { box: "size-5 leading-5", text: "xl", pixels: 20 },
  lg: { box: "size-6 leading-6", text: "xl", pixels: 24 },
  "2xl": { box: "size-12 leading-12", text: "4xl", pixels: 48 }
} as const satisfies Record<
  string,
  { box: string; text: SivoTypographyProps["size"]; pixels: number }
>

export interface WorkProjectIconProps {
  /** One character, or an emoji of the workspace such as ":our-logo:". */
  readonly icon: string | null
  readonly size: keyof typeof sizes
  /** For a project that has none, or one that the workspace has no longer. */
  readonly fallback: ReactNode
}

/** What stands for a project beside its name. */
export function WorkProjectIcon({ icon, size, fallback }: WorkProjectIconProps) {
  if (!icon) return fallback
  const { box, text, pixels } = sizes[size]
  return (
    <SivoTypographySpan
      aria-hidden
      size={text}
      className={cn("inline-grid shrink-0 place-items-center overflow-clip font-normal", box)}
    >
      {icon.startsWith(":") ? (
        <WorkspaceIcon icon={icon} size={pixels} fallback={fallback} />
      ) : (
        icon
      )}
    </SivoTypographySpan>
  )
}
