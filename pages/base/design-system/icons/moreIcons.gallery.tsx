/*
 * Shows two groups of icons, imported by name: those of the approval policies at 12 and 24 pixels
 * beside their labels, and the signs for sharing.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import {
  AcceptEditsPixelIcon,
  AskPixelIcon,
  AutoApprovePixelIcon,
  SmartApprovePixelIcon
} from "./approvalPolicyIcons.tsx"
import { SivoLinkedInIcon, SivoMailIcon, SivoXIcon } from "./shareIcons.tsx"

/**
 * The keys are the labels on the page, shown in the order written here.
 */
const policies = {
  "Auto approve": AutoApprovePixelIcon,
  "Smart approve": SmartApprovePixelIcon,
  "Accept edits": AcceptEditsPixelIcon,
  Ask: AskPixelIcon
}

function ApprovalPolicies() {
  return (
    <SivoFlex gap={6}>
      {Object.entries(policies).map(([name, Icon]) => (
        <SivoFlex key={name} gap={2} alignItems="center">
          <Icon size={12} aria-hidden />
          <Icon size={24} aria-hidden />
          {name}
        </SivoFlex>
      ))}
    </SivoFlex>
  )
}

/**
 * No text stands beside these signs, so role and aria-label give them a name for screen readers.
 * The policy icons are hidden from those instead, as their label follows.
 */
function Sharing() {
  return (
    <SivoFlex gap={4}>
      <SivoLinkedInIcon role="img" aria-label="LinkedIn" />
      <SivoMailIcon role="img" aria-label="Mail" />
      <SivoXIcon role="img" aria-label="X" />
    </SivoFlex>
  )
}

export default {
  title: "More icons",
  examples: { "Approval policies": ApprovalPolicies, Sharing }
} satisfies GallerySection
