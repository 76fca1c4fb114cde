import type { FileRecord } from '@/types/common'

const names = ['铭牌.png', '维修手册.pdf', '报价单.xlsx', '运行异响.mp4', '装配图.dxf']

/** Returns sample files of several types. The last one simulates an upload that was interrupted by closing the app. */
export function createSampleFiles(imgRoot: string): FileRecord[] {
  return [
    ...names.map((name, index) => ({ id: index + 1, url: `/img/${name}`, full_url: imgRoot + name, original_name: name })),
    { url: 'blob:gone#.jpg', full_url: 'blob:gone#.jpg', original_name: '未传完的照片.jpg', status: 'uploading' },
  ]
}

export function getFirstWithLongName([file]: FileRecord[]) {
  return [{ ...file, original_name: `${'三号车间冷却塔循环水泵联轴器防护罩现场安装照片'.repeat(2)}.png` }]
}
