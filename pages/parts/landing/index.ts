export { getWallClockDate } from "./greeting/getWallClockDate.ts"
export { GreetingClockContext, type GreetingClock } from "./greeting/GreetingClockContext.ts"
export { GreetingTitle, type Greeting } from "./greeting/GreetingTitle.tsx"
export { isolateGreetingName } from "./greeting/isolateGreetingName.tsx"
export { useGreetingDate } from "./greeting/useGreetingDate.ts"
export { useWorkLandingTitle } from "./greeting/useWorkLandingTitle.ts"
export { getTimeOfDay } from "./greeting/workGreetings.ts"
export { AppCustomLogo } from "./logos/AppCustomLogo.tsx"
export { ChatLogo } from "./logos/ChatLogo.tsx"
export { CodeLandingLogo } from "./logos/CodeLandingLogo.tsx"
export { LandingLogo } from "./logos/LandingLogo.tsx"
export { OskaCodeMark } from "./logos/OskaCodeMark.tsx"
export { SlackLogoIcon } from "./logos/SlackLogoIcon.tsx"
export { WorkLandingLogo } from "./logos/WorkLandingLogo.tsx"
export { ChatInputSkeleton } from "./placeholders/ChatInputSkeleton.tsx"
export { ChatSkeleton } from "./placeholders/ChatSkeleton.tsx"
export { ChatWorkRouteSkeleton } from "./placeholders/ChatWorkRouteSkeleton.tsx"
export { CodeLoading } from "./placeholders/CodeLoading.tsx"
export { LandingInputSkeleton } from "./placeholders/LandingInputSkeleton.tsx"
export {
  AgentsCardSkeleton,
  DocumentsListSkeleton,
  KivetTileSkeleton
} from "./placeholders/listSkeletons.tsx"
export { ProjectHead } from "./ProjectHead.tsx"
export {
  AssistantMessageSkeleton,
  MessagesSkeleton,
  UserMessageSkeleton
} from "./placeholders/MessagesSkeleton.tsx"
export {
  NavigationBarSkeleton,
  NavigationScrollMaterial
} from "./placeholders/NavigationBarSkeleton.tsx"
export {
  NewChatPageSkeleton,
  NewChatSkeleton,
  WorkLandingSkeletonTitle
} from "./placeholders/NewChatSkeleton.tsx"
export { ScrollableLandingPageLayout } from "./placeholders/ScrollableLandingPageLayout.tsx"
