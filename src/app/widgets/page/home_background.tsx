import { useNotifier } from '#app/providers/provider_scope.tsx'
import { HomeBg, missingHomeBgsProvider, useHomeBg } from '#app/theme/home_bg.ts'
import { usePixelSize } from '#app/widgets/pictures/use_pixel_size.ts'
import { AppTopBgView } from './app_top_bg_view.tsx'
import styles from './home_background.module.css'

/** What lies behind the home page, which is `isolate`d to keep it above its own paper: the person's picture, or light. */
export function HomeBackground() {
  const background = useHomeBg()
  const missing = useNotifier(missingHomeBgsProvider)
  const [room, measure] = usePixelSize()
  if (!HomeBg.hasBg(background)) return <AppTopBgView />
  return (
    <div ref={measure} className={styles.background} data-blurred={background.blurBackground}>
      {room && (
        <img
          src={HomeBg.fullBgPath(background, room.width, room.height)}
          alt=""
          draggable={false}
          onError={() => missing.add(background)}
        />
      )}
    </div>
  )
}
