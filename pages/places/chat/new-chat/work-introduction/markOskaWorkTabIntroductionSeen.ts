import { markAnnouncementSeen } from "../../../../parts/announcements/index.ts"

export function markOskaWorkTabIntroductionSeen(): void {
  // The page has noted it. The next start may tell it once more.
  markAnnouncementSeen("workTab").catch(() => {})
}
