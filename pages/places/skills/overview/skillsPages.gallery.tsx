/*
 * Shows the skills page and the dialog for policies as examples in the gallery. `page` turns a set
 * of answers into an example with the whole page in a frame, so its examples differ only in their
 * skills.
 */
import { useState } from "react"
import { DREVO_SKILL_ENABLE_STATE } from "#shared/records/skills/enableState.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerSkills, aSkill, inWorkspace } from "../examples/answerSkills.ts"
import { ExampleSkills } from "../examples/ExampleSkills.tsx"
import { updateSkillEnablePolicy } from "./enablePolicy.ts"
import { SkillEnablePolicyDialog } from "./SkillEnablePolicyDialog.tsx"
import { SkillsPage } from "./SkillsPage.tsx"

/**
 * A word without a place to break, three times over, to show whether titles and descriptions stay
 * within their bounds.
 */
const longName = "Hafenverwaltungsanlegestellenreservierungsdienst".repeat(3)

const skills = [
  aSkill({ isEnabled: true }),
  aSkill({ skillId: "long", title: longName, description: longName }),
  aSkill({ skillId: "plain", title: "House style", description: "" }),
  aSkill({ skillId: "cold", title: "Cold chain", isOwner: false, canEdit: false }),
  updateSkillEnablePolicy({
    enablePolicy: DREVO_SKILL_ENABLE_STATE.ForcedOn,
    skill: aSkill({ skillId: "tax", title: "Tax words", canSetEnablePolicy: true, ...inWorkspace }),
    skillId: "tax"
  }),
  aSkill({ skillId: "start", title: "Getting started", source: "builtin", isOwner: false })
]

const page = (service: Parameters<typeof answerSkills>[0]) => ({
  Example: function Example() {
    // The initialiser runs during the first render, before `SkillsPage` below it is rendered and
    // can ask for skills. An effect would come after that. Later renders don't run it again.
    useState(() => answerSkills(service))
    return (
      <ExampleSkills>
        <div className="flex h-dvh flex-col">
          <SkillsPage />
        </div>
      </ExampleSkills>
    )
  },
  frameHeight: 620
})

export default {
  title: "Skills",
  examples: {
    "Whose they are": page({ skills }),
    "None yet": page({ skills: [] }),
    "Who has it on": {
      Example: () => (
        <SkillEnablePolicyDialog
          skill={aSkill({ title: longName })}
          isSaving={false}
          onClose={() => {}}
          onSubmit={() => {}}
        />
      ),
      frameHeight: 420
    }
  }
} satisfies GallerySection
