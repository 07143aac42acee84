export { OpenInAppResumeContext, type TakeResume } from "./open-in-app/useResumedOpening.ts"
export { Canva } from "./lateCanva.ts"
