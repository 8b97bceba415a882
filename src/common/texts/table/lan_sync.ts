import type { TextTable } from '#common/texts/text_table.ts'

/** Texts for transferring the diary to another device over the local network. */
export const lanSyncTexts = {
  quickDeviceSwitchExperimental: { en: 'Quick device switch (experimental)', zh: '快速换机(实验性)' },
  serverAutoStoppedOnExitHint: {
    en: 'Server started automatically and stops when you leave this page',
    zh: '服务已自动启动，离开本页面后会自动停止',
  },

  // This device
  thisDeviceNameTitle: { en: 'This device name', zh: '本设备名称' },
  serverStatusTitle: { en: 'Server status', zh: '服务状态' },
  serverStatusRunning: { en: 'Running', zh: '运行中' },
  serverStatusPartial: { en: 'Partially started', zh: '部分启动' },
  serverStatusStarting: { en: 'Starting', zh: '启动中' },
  serviceParts: { en: 'UDP broadcast: {0} | HTTP transfer: {1}', zh: 'UDP广播: {0} | HTTP传输: {1}' },
  serviceDetailedStatus: { en: 'Service details', zh: '服务详情' },
  localIpAddressTitle: { en: 'Local IP address', zh: '本设备IP地址' },

  lanPortTaken: {
    en: 'Another program on this device uses its port',
    zh: '本设备上的其他程序占用了端口',
  },

  // Pairing
  pairingStatusLabel: { en: 'Pairing status', zh: '配对状态' },
  pairingReadyMessage: { en: 'Ready to pair', zh: '可以开始配对' },
  pairingVerifying: { en: 'Waiting for the other device…', zh: '正在验证目标服务器...' },
  pairingSucceededBothWays: { en: 'Paired', zh: '双向配对成功' },
  pairingFailed: { en: 'Pairing failed', zh: '配对失败' },
  pairingRequestExpired: { en: 'The pairing request has expired', zh: '配对请求不存在或已过期' },
  sameDigitsQuestion: {
    en: 'Does the other device show the same number? If not, cancel.',
    zh: '对方设备的数字相同吗？不同请取消',
  },
  sameDigitsAction: { en: 'Same number', zh: '数字相同' },
  confirmDigitsThere: { en: 'Confirm this number on the other device.', zh: '请在对方设备上确认数字相同' },
  nowAcceptThere: { en: 'Now accept on the other device.', zh: '请在对方设备上点同意' },
  acceptedThereQuestion: { en: 'Did you accept on "{0}"?', zh: '确定已在“{0}”上点同意吗？' },
  acceptedThereExplanation: {
    en: 'If not, a stranger’s device with the same name has accepted, and could read your diary.',
    zh: '如果没有，可能是陌生人的同名设备点了同意，配对后对方能读取你的日记',
  },
  acceptedThereAction: { en: 'I accepted', zh: '已同意' },
  targetDeviceTitle: { en: 'Target device', zh: '目标设备' },
  clearAction: { en: 'Clear', zh: '清除' },
  syncNowSectionTitle: { en: 'Sync now', zh: '同步数据' },
  afterPairingSyncHint: { en: 'Paired. You can sync data now', zh: '配对成功，可以同步数据了' },
  startSyncAction: { en: 'Start sync', zh: '开始同步' },

  // Other devices
  discoverDevicesHeader: { en: 'Discovered devices', zh: '发现的设备' },
  searchingLanDevices: { en: 'Searching LAN…', zh: '正在搜索局域网设备...' },
  ensureTargetServiceOnNetwork: {
    en: 'Ensure the target has the service on and is on the same network',
    zh: '请确保目标设备已开启服务，并连接到同一网络',
  },
  noDevicesFoundMessage: { en: 'No devices found', zh: '没有发现设备' },
  lanSyncTroubleshootBullets: {
    en: 'Please check:\n• Both devices use the same Wi‑Fi\n• LAN sync is enabled on the target\n• Firewall is not blocking connections',
    zh: '请确保:\n• 两台设备连接到同一Wi-Fi网络\n• 目标设备已开启局域网同步服务\n• 网络防火墙未阻止连接',
  },
  searchAgainAction: { en: 'Search again', zh: '重新搜索' },
  tapToPairHint: { en: 'Tap to pair', zh: '点击配对' },
  deviceRemovedFromListToast: {
    en: 'Device is no longer in the list, search again',
    zh: '该设备已不在列表中，请重新搜索',
  },

  // Pairing request from another device
  devicePairingRequestTitle: { en: 'Pairing request', zh: '配对请求' },
  pairingConnectionPurpose: {
    en: 'This device wants to connect to transfer diary data.',
    zh: '该设备请求连接，以传输日记数据',
  },
  confirmCorrectDeviceHint: { en: 'Confirm this is the device you want.', zh: '请确认这是你要连接的设备' },
  acceptIfSameDigits: {
    en: 'Accept only if the other device shows the same number.',
    zh: '请确认对方设备显示相同的数字，再点同意',
  },
  acceptIfRequestedThere: {
    en: 'Accept only if you have just requested this on the other device.',
    zh: '请确认刚在对方设备上发起了配对，再点同意',
  },
  pairingDeviceIpLabel: { en: 'IP: {0}', zh: 'IP地址: {0}' },
  pairingRequestCountdown: { en: 'Request cancels in {0} s', zh: '请求将在 {0} 秒后自动取消' },
  rejectAction: { en: 'Decline', zh: '拒绝' },
  agreeAction: { en: 'Accept', zh: '同意' },

  // Direction and progress of a transfer
  selectSyncMethodTitle: { en: 'Choose sync mode', zh: '选择同步方向' },
  selectSyncMethodWithPairedHint: {
    en: 'How should data sync with the paired device?',
    zh: '数据要怎样在两台设备之间同步？',
  },
  pullDataTitle: { en: 'Pull', zh: '接收数据' },
  pullDataSubtitle: { en: 'Download latest data from the remote device', zh: '从对方设备下载最新数据' },
  pushDataTitle: { en: 'Push', zh: '发送数据' },
  pushDataSubtitle: { en: "Upload this device's data to the remote", zh: '将本设备的数据上传到对方设备' },
  twoWaySyncTitle: { en: 'Two-way', zh: '双向同步' },
  twoWaySyncSubtitle: {
    en: 'Pull remote first, then push local',
    zh: '先接收对方的数据，再发送本设备的数据',
  },
  recommendTwoWaySyncHint: {
    en: 'Two-way sync is recommended for consistency',
    zh: '推荐双向同步，让两台设备的数据保持一致',
  },
  peerHasLeft: {
    en: 'The other device has left. Is this page still open there?',
    zh: '对方设备没有回应，请确认对方仍停留在此页面',
  },
  peerIsAwaited: {
    en: 'The other device doesn’t answer. Waiting for it…',
    zh: '对方设备没有回应，正在等待…',
  },
  peerHasForgotten: {
    en: 'The other device doesn’t know this one any more. Pair them again.',
    zh: '对方设备已解除配对，请重新配对',
  },
  remoteDeviceName: { en: 'Remote device', zh: '对方设备' },
  preparingToStartSync: { en: 'Preparing to sync…', zh: '正在准备同步...' },
  syncingDataDoNotLeave: { en: 'Syncing data\nPlease stay on this page', zh: '正在同步数据\n请勿离开本页面' },
  syncMediaFilesStarting: { en: 'Starting media sync…', zh: '正在准备同步媒体文件...' },
} as const satisfies TextTable
