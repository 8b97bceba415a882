import { useNotifier } from '#app/providers/provider_scope.tsx'
import { HomeBg, missingHomeBgsProvider, useHomeBg } from '#app/theme/home_bg.ts'
import { usePixelSize } from '#app/widgets/pictures/use_pixel_size.ts'
import styles from './home_background.module.css'

/**
 * The background of the home page: the picture that the user has chosen, or a gradient. The page needs `isolation: isolate` for
 * both.
 */
export function HomeBackground() {
  const background = useHomeBg()
  const missing = useNotifier(missingHomeBgsProvider)
  const [size, measure] = usePixelSize()
  if (!HomeBg.hasBg(background)) return <AppTopBgView />
  return (
    <div ref={measure} className={styles.background} data-blurred={background.blurBackground}>
      {size && (
        <img
          src={HomeBg.fullBgPath(background, size.width, size.height)}
          alt=""
          draggable={false}
          onError={() => missing.add(background)}
        />
      )}
    </div>
  )
}

/**
 * A soft gradient behind the top of the home page. Its z-index is negative: without `isolation: isolate` on the page, it would
 * lie behind the page's own background.
 */
export function AppTopBgView() {
  return <div className={styles.gradient} />
}
