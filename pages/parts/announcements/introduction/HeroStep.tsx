/*
 * Maps each step of the introduction to its picture.
 */
import { KnowledgeHero, MergedHero, SkillsHero } from "./heroes.tsx"
import type { IntroductionStep } from "./steps.ts"

/** The picture of a step. */
export function HeroStep({ step }: { readonly step: IntroductionStep }) {
  if (step === "merged") return <MergedHero />
  // Whatever is neither of the other two is `knowledge`; a step added to the list would land here
  // without a type error.
  return step === "skills" ? <SkillsHero /> : <KnowledgeHero />
}
