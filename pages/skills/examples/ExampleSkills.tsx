import { ExampleAccount } from "../../account/examples/ExampleAccount.tsx"
import { SivoKeybindingProvider } from "../../keybindings/index.ts"
import {
  ExampleNavigation,
  type ExampleNavigationProps
} from "../../navigation/examples/ExampleNavigation.tsx"
import { SKILLS_PATH } from "../skillPaths.ts"

/** What stands around the pages of skills. */
export const ExampleSkills = (props: Omit<ExampleNavigationProps, "pathname">) => (
  <ExampleAccount>
    <SivoKeybindingProvider>
      <ExampleNavigation pathname={SKILLS_PATH} {...props} />
    </SivoKeybindingProvider>
  </ExampleAccount>
)
