/*
 * Gallery examples of the skill editor, drawn with answers from an example service. With an id an
 * example shows the page of that skill, otherwise the editor of a new one.
 */
import { useState } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerSkills, aSkill } from "../examples/answerSkills.ts"
import { ExampleSkills } from "../examples/ExampleSkills.tsx"
import { NewSkillRoute, SkillPage } from "./SkillEditorRoutes.tsx"

const skills = [
  aSkill(),
  aSkill({ skillId: "cold", title: "Cold chain", isOwner: false, canEdit: false })
]

/** A new one without an id. */
const editor = (skillId?: string) => ({
  Example: function Example() {
    // The initializer runs while this component first renders, so the answers are in place before
    // the pages below can ask. An effect would run only after the pages had rendered.
    useState(() => answerSkills({ skills }))
    return (
      <ExampleSkills>
        <div className="flex h-dvh flex-col">
          {skillId ? <SkillPage skillId={skillId} /> : <NewSkillRoute />}
        </div>
      </ExampleSkills>
    )
  },
  frameHeight: 560
})

export default {
  title: "Skill editor",
  examples: { "One's own": editor("minutes"), "To read only": editor("cold"), New: editor() }
} satisfies GallerySection
