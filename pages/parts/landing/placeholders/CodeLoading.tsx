/*
 * Fills the shared landing skeleton with the code sign and a two-row composer; no title is passed,
 * so a blank line holds its height.
 */
import { CodeLandingLogo } from "../logos/CodeLandingLogo.tsx"
import { ChatInputSkeleton } from "./ChatInputSkeleton.tsx"
import { LandingInputSkeleton } from "./LandingInputSkeleton.tsx"

/** Stands for the code surface's first page. */
export function CodeLoading() {
  return (
    <LandingInputSkeleton
      logo={<CodeLandingLogo />}
      inputSkeleton={<ChatInputSkeleton className="w-full" layout="two-row" />}
    />
  )
}
