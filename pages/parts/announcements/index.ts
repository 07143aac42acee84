export { ChatWorkUnificationIntroductionController } from "./introduction/ChatWorkUnificationIntroductionController.tsx"
export { markAnnouncementSeen, useIsAnnouncementDue } from "./selection/announcements.ts"
