import type { FileRecord } from '@/types/common'

const names = ['铭牌.png', '维修手册.pdf', '报价单.xlsx', '运行异响.mp4', '装配图.dxf']

/** Returns stored files of several types. The last one was still being uploaded when the app was closed. */
export function createStoredFiles(root: string): FileRecord[] {
  return [
    ...names.map((name, index) => ({ id: index + 1, url: `/img/${name}`, full_url: root + name, original_name: name })),
    { url: 'blob:gone#.jpg', full_url: 'blob:gone#.jpg', original_name: '未传完的照片.jpg', status: 'uploading' },
  ]
}

export const withLongName = ([file]: FileRecord[]) => [{ ...file, original_name: `${'三号车间冷却塔循环水泵联轴器防护罩现场安装照片'.repeat(2)}.png` }]
