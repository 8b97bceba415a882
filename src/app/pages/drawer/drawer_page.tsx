import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './drawer_page.module.css'
import { HomeModes } from './home_modes.tsx'

/** Lies behind the left side of the home page: the ways to other pages, and what the home page lists. */
export function DrawerPage() {
  const { titleId } = useLayer()
  return (
    <nav id={titleId} aria-label={S.sideDrawer} className={styles.drawer}>
      <AppSection>
        <AppListTile
          title={S.settings}
          leading={<GearSixIcon size={22} />}
          onTap={NavigationHelper.goSettings}
        />
      </AppSection>
      <HomeModes />
    </nav>
  )
}
