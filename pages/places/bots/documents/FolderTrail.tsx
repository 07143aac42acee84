/*
 * Draws the chain of folders from the top down to the open one as a row of buttons with chevrons
 * between them. A click on a step hands its folder to onOpen. Each step also registers with the
 * drag-and-drop hook, which gets onDrop unchanged and returns the props for the button and whether
 * something is held over it.
 */
import { Fragment } from "react"
import { cn, IconChevronRightSm } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { Folder } from "../../../bots/documents/index.ts"
import { useFolderDragAndDrop, type FolderDrop } from "./dragging.ts"

interface FolderTrailProps extends Pick<FolderDrop, "onDrop"> {
  /** From the top to the one that is open. */
  readonly trail: readonly Folder[]
  readonly onOpen: (folder: Folder) => void
}

/** The way to the open folder. Whatever belongs further up can be dragged there. */
export function FolderTrail({ trail, onDrop, onOpen }: FolderTrailProps) {
  const t = useTranslations("Bots.documents_view")
  return (
    <nav aria-label={t("folders")} className="flex flex-wrap items-center text-ui-sm">
      {trail.map((folder, depth) => (
        <Fragment key={folder.key}>
          {depth > 0 && <IconChevronRightSm aria-hidden size={14} />}
          <TrailStep
            folder={folder}
            isOpen={depth === trail.length - 1}
            onDrop={onDrop}
            onOpen={() => onOpen(folder)}
          />
        </Fragment>
      ))}
    </nav>
  )
}

interface TrailStepProps extends FolderDrop {
  /**
   * True for the last folder of the trail: with three folders that is depth 2. It sets
   * aria-current, on which the heavier font depends as well.
   */
  readonly isOpen: boolean
  readonly onOpen: () => void
}

/**
 * A component of its own because useFolderDragAndDrop is a hook: the trail's length varies between
 * renders, and hooks called inside the map would change in number with it.
 */
function TrailStep({ folder, isOpen, onDrop, onOpen }: TrailStepProps) {
  // targetProps is spread before aria-current, onClick and className, so these win should the hook
  // supply the same ones.
  const { isOver, targetProps } = useFolderDragAndDrop({ folder, onDrop })
  return (
    <button
      type="button"
      {...targetProps}
      aria-current={isOpen ? "location" : undefined}
      onClick={onOpen}
      className={cn(
        "rounded-control px-1.5 py-0.5 hover:bg-state-hover aria-[current=location]:font-medium",
        isOver && "outline-2 outline-focus"
      )}
    >
      <bdi>{folder.name}</bdi>
    </button>
  )
}
