/*
 * Gallery section that shows setting rows with different controls: a toggle group, switches and a
 * select. The controls keep their own state from default values, so the example holds none. They
 * get no label here, since each row passes the ids of its title and description down by context.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../select/SivoSelect.tsx"
import { SivoSwitch } from "../switch/SivoSwitch.tsx"
import { SivoToggleGroup, SivoToggleGroupItem } from "../toggle/SivoToggleGroup.tsx"
import { SivoSetting } from "./SivoSetting.tsx"

/**
 * Each length serves as key, value and text at once, so the three must differ, and `defaultValue`
 * has to match one of them. `w-54` goes to the box around the select.
 */
function Appearance() {
  return (
    <SivoSetting>
      <SivoSetting.Row title="Line length">
        <SivoToggleGroup defaultValue="Book">
          {["Short", "Book", "Wide"].map((length) => (
            <SivoToggleGroupItem key={length} value={length}>
              {length}
            </SivoToggleGroupItem>
          ))}
        </SivoToggleGroup>
      </SivoSetting.Row>
      <SivoSetting.Row
        title="Sources in the margin"
        description="Where the window is wide enough. Otherwise below the answer."
      >
        <SivoSwitch defaultChecked />
      </SivoSetting.Row>
      <SivoSetting.Row title="Less motion" description="Panels and menus appear without moving.">
        <SivoSwitch />
      </SivoSetting.Row>
      <SivoSetting.Row title="Language" className="w-54">
        <SivoSelect defaultValue="en">
          <SivoSelectTrigger />
          <SivoSelectContent>
            <SivoSelectItem value="en">English</SivoSelectItem>
            <SivoSelectItem value="ar">العربية</SivoSelectItem>
          </SivoSelectContent>
        </SivoSelect>
      </SivoSetting.Row>
    </SivoSetting>
  )
}

export default { title: "Settings", examples: { Appearance } } satisfies GallerySection
