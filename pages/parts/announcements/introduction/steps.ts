/** What the introduction of the merged product tells, in its order. */
export const STEPS = ["merged", "skills", "knowledge"] as const
export type IntroductionStep = (typeof STEPS)[number]
