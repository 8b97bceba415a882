import { testDevicesThatMeet } from './test_three_devices.ts'

testDevicesThatMeet('folder')
