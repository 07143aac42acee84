import type { ReactNode } from "react"
import { SivoFlex, type SivoFlexProps } from "../../layout/SivoFlex.tsx"
import { SivoSkeleton } from "../../loading/SivoSkeleton.tsx"
import { useIsPageLayoutSkeleton } from "../PageLayoutContext.ts"
import { HEADER_SKELETON_CLASS } from "./headerSkeletonClass.ts"
import { removeClassName } from "./removeClassName.ts"

export interface HeaderSearchProps extends SivoFlexProps {
  readonly skeleton?: boolean | undefined
  /** The search field, and what belongs beside it. */
  readonly children?: ReactNode
}

export function HeaderSearch({ skeleton, children, ...flexProps }: HeaderSearchProps) {
  return (
    <SivoFlex
      alignItems="center"
      gap={2}
      width="full"
      {...removeClassName(flexProps)}
      className="min-w-0"
    >
      {useIsPageLayoutSkeleton(skeleton) ? (
        <SivoSkeleton className={HEADER_SKELETON_CLASS.search} />
      ) : (
        children
      )}
    </SivoFlex>
  )
}

/** A search whose field stays the same while the tabs below it change. */
export const HeaderCrossTabsSearch = HeaderSearch
