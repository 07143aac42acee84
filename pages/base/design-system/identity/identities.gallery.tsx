/*
 * Sample sections for the gallery: avatars, identity rows and initials icons, gathered in the
 * default export under one title. Each example takes no props and keeps no state, so it draws the
 * same content each time. The names pass through the real initials helpers, except in the avatars,
 * whose fallback letters are written out by hand.
 */
import {
  SivoAvatar,
  SivoAvatarFallback,
  SivoAvatarGroup,
  SivoAvatarImage
} from "../avatar/SivoAvatar.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoInitialsIcon } from "./SivoInitialsIcon.tsx"
import { OrganizationIdentity, UserIdentity } from "./UserIdentity.tsx"

/**
 * Encoding is needed because a bare # in the colours would start the URL fragment and cut the SVG
 * short.
 */
const picture = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 4"><path fill="#94c8b5" d="M0 0h4v4H0z"/><path fill="#135548" d="M0 4l2-3 2 3z"/></svg>`
)}`

function Avatars() {
  return (
    <SivoFlex gap={6} alignItems="center">
      <SivoAvatar>
        <SivoAvatarImage src={picture} alt="Marit Solheim" />
        <SivoAvatarFallback>MS</SivoAvatarFallback>
      </SivoAvatar>
      <SivoAvatar>
        <SivoAvatarFallback>JT</SivoAvatarFallback>
      </SivoAvatar>
      <SivoAvatarGroup>
        <SivoAvatar>
          <SivoAvatarFallback className="bg-basic-orange-accent">MS</SivoAvatarFallback>
        </SivoAvatar>
        <SivoAvatar>
          <SivoAvatarFallback className="bg-basic-sky-accent">JT</SivoAvatarFallback>
        </SivoAvatar>
        <SivoAvatar>
          <SivoAvatarFallback className="bg-basic-olive-accent">AK</SivoAvatarFallback>
        </SivoAvatar>
      </SivoAvatarGroup>
    </SivoFlex>
  )
}

/**
 * A user's initials come from userName while orgName is the visible line, so the first row pairs
 * MS with Solheim Dairy. Organizations use their first two words: Harbour Market gives HM, and the
 * Arabic name gets an invisible character between its letters.
 */
function Identities() {
  return (
    <SivoFlex gap={8} wrap="wrap">
      <div className="flex w-55 flex-col gap-3">
        <UserIdentity
          userName="Marit Solheim"
          orgName="Solheim Dairy"
          info="marit@solheim.example"
        />
        <UserIdentity
          size="smaller"
          userName="Jonas Tveit"
          orgName="Jonas Tveit"
          info="jonas.tveit.at.the.harbour@solheim.example"
          tooltipOptions={{ side: "right" }}
        />
        <UserIdentity size="smaller" userName="Marit Solheim" orgName="Marit Solheim" usage="64%" />
      </div>
      <div className="flex w-55 flex-col gap-3">
        <OrganizationIdentity organizationName="Solheim Dairy" info="12 people" highlight />
        <OrganizationIdentity organizationName="Harbour Market" info="4 people" />
        <OrganizationIdentity organizationName="جبن الوادي" info="٨ أشخاص" />
      </div>
    </SivoFlex>
  )
}

/**
 * Boxes of 24, 32 (the default) and 40 pixels. The empty name yields no initials, so the last one
 * falls back to the user icon at 20 pixels.
 */
function Initials() {
  return (
    <SivoFlex gap={3} alignItems="center">
      <SivoInitialsIcon name="Marit Solheim" size="sm" />
      <SivoInitialsIcon name="Jonas Tveit" />
      <SivoInitialsIcon name="Åse Kvam" size="lg" />
      <SivoInitialsIcon name="" size="lg" />
    </SivoFlex>
  )
}

export default {
  title: "Identities",
  examples: { Avatars, Identities, Initials }
} satisfies GallerySection
