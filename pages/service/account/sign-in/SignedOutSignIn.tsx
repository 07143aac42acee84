import { cn, SivoCustomColorLogo } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { DesktopAuthPanel } from "./DesktopAuthPanel.tsx"
import { SignInCover } from "./SignInCover.tsx"

/** Fills the window while nobody is signed in. Beside the column it moves the window. */
export function SignedOutSignIn() {
  const t = useTranslations("desktopAuth")
  return (
    <div
      className={cn(
        "relative grid h-dvh overflow-hidden bg-cover [--desktop-window-drag:drag]",
        "min-[960px]:grid-cols-[minmax(0,1fr)_560px]"
      )}
    >
      <SivoCustomColorLogo className="absolute start-60 -top-50 h-auto w-233 opacity-5" />
      <SignInCover />
      <main
        aria-label={t("signInTitle")}
        className="relative mt-(--size-titlebar) min-h-0 overflow-y-auto rounded-ss-card-md bg-default"
      >
        {/* The first form, the highest one, is in the middle. Later steps begin where it did. */}
        <div className="flex justify-center px-6 pt-[max(2rem,calc(50dvh-19rem))] pb-8">
          <div
            data-desktop-window-no-drag=""
            className="w-full max-w-88 [--desktop-window-drag:no-drag]"
          >
            <DesktopAuthPanel layout="split" method="login" />
          </div>
        </div>
      </main>
    </div>
  )
}
