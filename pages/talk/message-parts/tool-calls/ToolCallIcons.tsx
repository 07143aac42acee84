/*
 * Draws the icon of one tool, or a row of them for a group of steps. The row reuses the single
 * icon and adds colour for failures and a staggered entrance.
 */
import { cn } from "../../../base/design-system/index.ts"
import {
  type WorkingStep,
  getSupportedToolCallName,
  TOOL_CALL_NAME_TO_ICON
} from "../../message-model/index.ts"

interface ToolCallIconProps {
  /**
   * Only selects the built-in icon; it is not shown or read out.
   */
  readonly name: string
  /** The tool's own picture. */
  readonly icon?: string | undefined
  readonly className?: string | undefined
}

export function ToolCallIcon({ name, icon, className }: ToolCallIconProps) {
  // The name is first mapped to a supported one, which is the key into the icon table. The result
  // is used only when the tool brings no picture.
  const Icon = TOOL_CALL_NAME_TO_ICON[getSupportedToolCallName(name)]
  return (
    <span
      className={cn("flex size-4 items-center justify-center", !icon && "text-muted", className)}
    >
      {icon ? (
        <img src={icon} alt="" loading="lazy" className="size-4" />
      ) : (
        <Icon size={16} aria-hidden />
      )}
    </span>
  )
}

/** The tools of a group of steps, one after the other. */
export function ToolCallIcons({ steps }: { readonly steps: readonly WorkingStep[] }) {
  // Reasoning steps draw nothing but still count in the index, so tool, reasoning, tool start
  // after 0 ms and 200 ms. A step turns red when it was interrupted or its success is exactly
  // false; an undefined success does not count as failure.
  return (
    <span className="flex">
      {steps.map(({ id, type, name, icon, isInterrupted, success }, index) =>
        type === "reasoning" ? null : (
          <span
            key={id}
            style={{ transitionDelay: `${index * 100}ms` }}
            className="w-5 overflow-clip transition-[width,opacity] duration-300 ease-in-out starting:w-0 starting:opacity-0"
          >
            <ToolCallIcon
              name={name}
              icon={icon}
              className={cn((isInterrupted || success === false) && "text-danger")}
            />
          </span>
        )
      )}
    </span>
  )
}
