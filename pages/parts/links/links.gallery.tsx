/*
 * Shows the launch decision in its two kinds of prompt, one for a website's own program and one
 * for a scheme, with answers that go nowhere.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { LaunchDecision } from "./app-launch/ExternalAppLaunchDialog.tsx"

const ignore = () => {}
const prompt = { requestId: "1", source: "A chat", application: "Linear", scheme: "linear:" }
/**
 * 140 characters without a space, to show how the dialog copes with a source that has no place to
 * wrap between words.
 */
const longSource = `https://${"a-very-long-name-without-an-end.".repeat(4)}test`

export default {
  title: "Links",
  examples: {
    "Website's own program": {
      Example: () => <LaunchDecision prompt={{ ...prompt, _tag: "WebLink" }} onAnswer={ignore} />,
      frameHeight: 220
    },
    "Program of a scheme": {
      Example: () => (
        <LaunchDecision
          prompt={{ ...prompt, _tag: "ExternalApp", source: longSource }}
          onAnswer={ignore}
        />
      ),
      frameHeight: 260
    }
  }
} satisfies GallerySection
