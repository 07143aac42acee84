/*
 * Draws the button and the popover of the switcher, while the links inside come from a module of
 * their own that is loaded late. Pointing at the button or focusing it starts that load, so the
 * links are often there by the time of the click. Until they are, the popover stands empty.
 */
import { lazy, Suspense } from "react"
import {
  IconApplications,
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AppAccess } from "./useAppAccess.ts"

export interface AppSwitcherProps {
  readonly className?: string
}

/**
 * Calling this again costs nothing much: the module system keeps a module once loaded, so
 * preparing and drawing share one load.
 */
const loadLinks = () => import("./AppLinks.tsx")
const prepareLinks = () => void loadLinks()

/**
 * React's lazy wants a default export, and AppLinks is a named one.
 */
const AppLinks = lazy(async () => ({ default: (await loadLinks()).AppLinks }))

/** The maker's other apps for the same workspace. They open in the browser. */
export function AppSwitcherWithAccess({
  access,
  className
}: AppSwitcherProps & { readonly access: AppAccess }) {
  const t = useTranslations("Navigation.apps")
  return (
    <SivoPopover>
      <SivoPopoverTrigger asChild>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconApplications}
          aria-label={t("label")}
          className={className}
          onPointerEnter={prepareLinks}
          onFocus={prepareLinks}
        />
      </SivoPopoverTrigger>
      <SivoPopoverContent side="top" align="end" aria-label={t("label")} className="w-60 p-1">
        <Suspense fallback={null}>
          <AppLinks access={access} />
        </Suspense>
      </SivoPopoverContent>
    </SivoPopover>
  )
}
