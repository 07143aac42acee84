import type { FileTree } from "@pierre/trees"
import { useLayoutEffect, type RefObject } from "react"
import { ROW_HEIGHT_PX } from "./createTree.ts"

/** Where there is less room than rows. */
const LEAST_FITTED_ROWS = 6

/** Makes the box of a tree as high as its rows, if it is to fit them. */
export function useFittedHeight(
  model: FileTree,
  box: RefObject<HTMLElement | null>,
  fitsRows: boolean
): void {
  useLayoutEffect(() => {
    if (!fitsRows) return undefined
    const fit = () => {
      const rows = model.getVisibleCount()
      Object.assign(box.current!.style, {
        height: `${rows * ROW_HEIGHT_PX}px`,
        minHeight: `${Math.min(rows, LEAST_FITTED_ROWS) * ROW_HEIGHT_PX}px`
      })
    }
    fit()
    return model.subscribe(fit)
  }, [model, box, fitsRows])
}
