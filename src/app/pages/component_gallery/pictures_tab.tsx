import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { MediaHelper } from '#app/device/media_helper.ts'
import { MediaStrip } from '#app/editor/media_strip/media_strip.tsx'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { DiarySquareImage } from '#app/widgets/pictures/diary_square_image.tsx'
import { MediaGroupLayoutWidget } from '#app/widgets/pictures/media_group_layout_widget.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { mediaGroupTemplates } from '#common/pictures/media_group_template.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import styles from './component_gallery_page.module.css'

const fits = ['cover', 'contain', 'fill', 'none', 'scale-down', 'fit-width', 'fit-height'] as const

const picks = ['image', 'video'] as const

/** Shows developers some pictures of the open diary, and how a missing picture looks. */
export function PicturesTab() {
  const [paths, setPaths] = useState<readonly string[]>([])
  useEffect(() => {
    const load = async () => {
      const medias = await core.diaryMediaDao.getAllExistMedias()
      setPaths(medias.filter(({ mediaType }) => mediaType === 0).map(({ path }) => path))
    }
    void load()
  }, [])
  const [picked, setPicked] = useState<readonly DiaryMedia[]>([])
  const [first = 'missing.jpg', second = first] = paths
  return (
    <>
      <AppSection header="MediaHelper">
        <div className={styles.group}>
          {picks.map((pick) => (
            <AppButton
              key={pick}
              text={pick}
              onTap={async () => setPicked(await MediaHelper.pickMedia(pick))}
            />
          ))}
        </div>
        <MediaStrip
          medias={picked}
          onTap={() => {}}
          onDelete={(media) => setPicked(picked.filter((other) => other !== media))}
          onReorder={setPicked}
          canFold
        />
      </AppSection>
      <AppSection header="DiarySquareImage">
        <div className={styles.group}>
          {['missing.jpg', ...paths.slice(0, 29)].map((path) => (
            <DiarySquareImage key={path} path={path} size={60} />
          ))}
        </div>
      </AppSection>
      <AppSection header="MediaGroupLayoutWidget">
        <div className={styles.layouts}>
          {mediaGroupTemplates.map(({ id, count }) => (
            <MediaGroupLayoutWidget
              key={id}
              data={MediaGroupData.of({ mediaKeys: [], mediaType: 'image', layoutTemplate: id })}
              medias={paths
                .slice(0, count)
                .map((path) => DiaryMedia.of({ name: '', path, mediaType: 'image' }))}
            />
          ))}
        </div>
      </AppSection>
      <AppSection header="DiaryImage fit">
        <div className={styles.group}>
          {fits.map((fit) => (
            <DiaryImage key={fit} path={second} width={150} height={90} fit={fit} />
          ))}
          <DiaryImage path="missing.jpg" width={150} height={90} />
        </div>
      </AppSection>
      <AppSection header="DiaryImage height auto">
        <div className={styles.group}>
          <DiaryImage path={first} height="auto" radius={10} />
        </div>
      </AppSection>
    </>
  )
}
