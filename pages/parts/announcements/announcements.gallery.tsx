/*
 * Shows the announcements in the gallery without the conditions that decide elsewhere whether they
 * appear. The dialog, the pictures of its steps and the parts for the desktop app each get an
 * example, fed with fixed props, so that none of them depends on a session or on the browser's
 * system.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { IconFolder, IconKeyboard, SivoFlex, SivoGrid } from "../../base/design-system/index.ts"
import { DesktopFeatureRow } from "./desktop-app/DesktopFeatureRow.tsx"
import { OskaDesktopHero } from "./desktop-app/OskaDesktopHero.tsx"
import { HeroStep } from "./introduction/HeroStep.tsx"
import { IntroductionDialog } from "./introduction/IntroductionDialog.tsx"
import { STEPS } from "./introduction/steps.ts"

/** Whoever works here sees it once after chats and work have been merged. */
function Introduction() {
  // Closing does nothing and `isOpen` stays true, so the dialog remains on show however somebody
  // dismisses it.
  return <IntroductionDialog isOpen onClose={() => {}} />
}

function Steps() {
  // Shows the pictures from the same list that the dialog walks through, so a step added there
  // appears here, too.
  return (
    <SivoGrid gap={3} className="max-w-95">
      {STEPS.map((step) => (
        <HeroStep key={step} step={step} />
      ))}
    </SivoGrid>
  )
}

/** For pages in a browser; the app itself never shows it. */
function DesktopApp() {
  // The platforms are written out rather than detected, so all three pictures can be compared on
  // one machine. The second row has no description, which shows the row with its title alone.
  return (
    <SivoFlex direction="column" gap={3}>
      <SivoGrid gap={3} className="max-w-95">
        {(["mac", "windows", "linux"] as const).map((platform) => (
          <OskaDesktopHero key={platform} platform={platform} />
        ))}
      </SivoGrid>
      <DesktopFeatureRow
        Icon={IconFolder}
        title="Your folders"
        description="Work on files where they are, without sending them anywhere first"
      />
      <DesktopFeatureRow Icon={IconKeyboard} title="Shortcuts from everywhere" />
    </SivoFlex>
  )
}

/**
 * `satisfies` checks the shape without widening the type. An example is either a component or an
 * object that adds a frame height to one, as the dialog does.
 */
export default {
  title: "Announcements",
  examples: {
    Introduction: { Example: Introduction, frameHeight: 480 },
    Steps,
    "Desktop app": DesktopApp
  }
} satisfies GallerySection
