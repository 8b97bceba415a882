import { core } from '#app/bridge/core.ts'
import { PageMemory } from '#app/bridge/page_memory.ts'
import { telling } from '#app/layers/telling.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withJob } from '#app/layers/with_job.ts'
import { type Repair, type RepairOutcome, repairJob } from '#common/jobs/repair_job.ts'
import { S } from '#common/texts/s.ts'

interface Words {
  /** While the core looks for something to do. */
  readonly start: string
  readonly end: (outcome: RepairOutcome) => string
  readonly failure: string
}

/** Helpers lead people through these, and read Chinese. */
const words: Readonly<Record<Repair, Words>> = {
  folders: { start: '', end: () => S.operationSuccess, failure: '' },
  endings: {
    start: '正在检查图片格式...',
    end: ({ changed }) => `图片格式检查完成：已修正 ${changed} 个文件`,
    failure: '图片格式修正失败：',
  },
  heic: {
    start: '正在转换历史 HEIC/HEIF 图片...',
    end: ({ examined, changed, skipped }) =>
      `历史 HEIC/HEIF 转换完成：检查 ${examined}，转换 ${changed}，跳过 ${skipped}`,
    failure: '历史 HEIC/HEIF 转换失败：',
  },
}

/** Covers the page until the core has been through all pictures. Whatever is done by then stays done. */
export async function repairPictures(repair: Repair): Promise<void> {
  if (!(await telling(async () => core.media.repair(repair, PageMemory.all())))) return
  const { start, end, failure } = words[repair]
  const job = await withJob(repairJob, start)
  if (job?.result) ToastHelper.showToast(end(job.result))
  else if (job?.status !== 'cancelled') {
    ToastHelper.showToast(failure + S[job?.reason ?? 'errorStopped'])
  }
}
